/*
 * Lists the accounts linked to the device in a table and unlinks the checked ones through a CGI
 * session. loadAccounts refills list_ and gives each record the table row of the same index, and
 * unbind relies on that match when it reads the check boxes. unbind sends the whole list with its
 * marks, reports the result and loads again while the dialog is still shown.
 */
#include "pages/network/cloudaccount.h"

#include "page/form.h"
#include "page/texts.h"
#include "platform/kit/tables.h"

#include <QTimer>

// A timeout can come back as either of two codes, and both lead to the same messages.
static bool isTimeout(int result)
{
    constexpr int cloudTimeout = -2;
    return result == cloudTimeout || result == DeviceResult::TimedOut;
}

DialogCloudAccount::DialogCloudAccount(QWidget* parent, const LoginRecord& login)
    : CustomFrame(parent)
    , login_(login)
{
    ui_.setupUi(this);
    finishForm(this);
    const int widths[] = {50, 130, 210, 100, 100};
    for (int column = 0; column < int(std::size(widths)); ++column)
        ui_.tableWidget->setColumnWidth(column, widths[column]);

    connect(ui_.btnOk, &QPushButton::pressed, this, [this] {
        // The question takes the release.
        ui_.btnOk->setDown(false);
        unbind();
    });
    connect(ui_.btnCancel, &QPushButton::pressed, this, &QDialog::reject);
    // When the dialog runs, since it may have to say that the cloud does not answer.
    QTimer::singleShot(0, this, &DialogCloudAccount::loadAccounts);
}

void DialogCloudAccount::loadAccounts()
{
    // Emptied first, so that accounts from an earlier load don't stay in the table when the
    // request brings nothing.
    list_ = {};
    session_.ensureOpen(login_.cgiConnection);
    const int result = session_.get(CgiItem::CloudAccount, -1, list_);

    QTableWidget* table = ui_.tableWidget;
    table->setRowCount(int(list_.accounts.size()));
    for (int row = 0; row < table->rowCount(); ++row) {
        const CloudAccountRecord& account = list_.accounts[std::size_t(row)];
        // The first text is empty because that column holds only the check box. There are six
        // columns but five widths above, so the last keeps its default.
        const QString texts[] = {{}, QString::number(account.relatedNumber), account.accountName, account.relatedType,
                                 QString::number(account.relatedChannel), account.createdAt};
        for (int column = 0; column < int(std::size(texts)); ++column)
            table->setItem(row, column, new TickItem(texts[column]));
        table->item(row, 0)->setCheckState(Qt::Unchecked);
        // A channel of -1 shows the text for all channels in place of the number.
        if (account.relatedChannel == -1)
            setTextKey(table->item(row, 4), "K0872_SelectAll");
    }
    if (isTimeout(result))
        inform("K8589_QueryAccountTimeOut");
}

void DialogCloudAccount::unbind()
{
    bool any = false;
    for (std::size_t row = 0; row < list_.accounts.size(); ++row) {
        // The item exists for each index, since loadAccounts made a row for every record.
        const bool checked = ui_.tableWidget->item(int(row), 0)->checkState() == Qt::Checked;
        list_.accounts[row].selected = checked;
        // Every row is visited, also after a checked one, so that marks left from an attempt that
        // was called off are overwritten.
        any |= checked;
    }
    if (!any) {
        DARED::MessageBox::Warning(this, {}, translated("K8588_SelectOneAccount", this));
        return;
    }
    if (!DARED::MessageBox::Question(this, {}, translated("K6552_AreYouSureRemoveTheCloud", this)))
        return;
    const int result = session_.run(CgiItem::UnbindCloudAccount, -1, &list_);
    inform(result == DeviceResult::Ok ? "K8586_UnbindSuccess"
           : isTimeout(result)        ? "K8590_UnbindAccountTimeOut"
                                      : "K8587_UnbindFail");
    // The page may have ended meanwhile, and closed the dialog.
    if (isVisible())
        loadAccounts();
}

void DialogCloudAccount::inform(const QString& text)
{
    DARED::MessageBox::Information(this, {}, translated(text, this));
}
