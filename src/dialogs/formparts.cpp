#include "dialogs/formparts.h"

#include "platform/kit/buttons.h"

#include <QDialog>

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
