#pragma once

#include "platform/config/advancednetwork.h"

// "C=DE,ST=Bavaria,O=Example": what a certificate says of its owner or issuer.
QString subjectText(const CJTHttpsCtfInfo& subject, bool withEmail);

// "2026-01-31 08:00:00" for "20260131080000".
QString certificateTime(const QString& digits);
