#include "dialogs/formparts.h"

#include "dialogs/scheduleedit.h"
#include "platform/kit/buttons.h"

#include <QDialog>

std::vector<Choice> weekdayChoices()
{
    std::vector<Choice> choices;
    for (const char* key : dayKeys)
        choices.push_back({key, int(choices.size())});
    return choices;
}

QHBoxLayout* makeConfirmRow(QDialog* dialog, const std::function<void()>& confirm)
{
    auto* ok = makeWidget<autoFitPushButton>(dialog, "btn_ok", "K0420_Confirm");
    auto* cancel = makeWidget<autoFitPushButton>(dialog, "btn_cancel", "K0421_Cancel");
    ok->setDefault(true);
    ok->setProperty("primary", true);
    QObject::connect(ok, &QPushButton::clicked, dialog, confirm);
    QObject::connect(cancel, &QPushButton::clicked, dialog, &QDialog::reject);
    auto* row = new QHBoxLayout;
    row->addStretch();
    row->addWidget(ok);
    row->addWidget(cancel);
    return row;
}
