#pragma once

// Dresses the application in the sample client's style, in the font size of the desktop.
void dress();
