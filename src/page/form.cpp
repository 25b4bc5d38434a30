#include "page/form.h"

#include "page/fieldnames.h"
#include "page/fieldsizes.h"
#include "page/texts.h"
#include "page/wrapping.h"

#include <QCoreApplication>
#include <QEvent>
#include <QScrollArea>

namespace {

class FormLayout : public QObject {
public:
    explicit FormLayout(QWidget* form)
        : QObject(form)
        , form_(form)
        , wrapping_(form)
    {
        letFieldsGrow(form);
        form->installEventFilter(this);
        // What changes inside a scroll area doesn't lay out the form around it.
        for (const auto* area : form->findChildren<QScrollArea*>()) {
            if (area->widget())
                area->widget()->installEventFilter(this);
        }
    }

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        const auto type = event->type();
        if (watched != form_) {
            if (type == QEvent::LayoutRequest || (type == QEvent::Resize && watched == wrapping_.view()))
                QCoreApplication::postEvent(form_, new QEvent(QEvent::LayoutRequest)); // once the area is done
            return false;
        }
        if (type == QEvent::Polish || type == QEvent::FontChange || type == QEvent::LanguageChange)
            wrapping_.undo();
        if (type == QEvent::Polish || type == QEvent::FontChange)
            fitFieldsToFont(form_);
        if (type == QEvent::Show) {
            if (QWidget* view = wrapping_.view())
                view->installEventFilter(this);
        }
        // The form is laid out by then, and again after a text has changed.
        if (type == QEvent::Show || type == QEvent::LayoutRequest) {
            alignFields(form_);
            wrapping_.fitToView();
        }
        if (type == QEvent::Show || type == QEvent::LayoutRequest || type == QEvent::LanguageChange)
            nameFields(form_);
        return false;
    }

private:
    QWidget* const form_;
    Wrapping wrapping_;
};

}

void finishForm(QWidget* form)
{
    new FormLayout(form);
    translateForm(form); // after it, to hear of a new language before it
}
