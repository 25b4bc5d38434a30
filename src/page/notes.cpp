#include "page/notes.h"

#include "page/texts.h"
#include "platform/kit/labels.h"

#include <QStyle>

void showNote(autoHideLabel* label, const QString& key, bool isError, bool stays)
{
    // A style sheet looks at properties only when it is asked to.
    label->setProperty("error", isError);
    label->style()->polish(label);
    if (stays)
        label->alwayshowText(translated(key, label));
    else
        label->showText(translated(key, label));
}
