#include "pages/admin/firmwareupgrade.h"

#include "page/form.h"
#include "page/texts.h"
#include "platform/base/background.h"

#include <QTimer>

upgradeDlg::upgradeDlg(const CJTSystemMaintain& order, const DeviceHandle& device, QWidget* parent)
    : CustomFrame(parent)
    , order_(order)
    , device_(device)
{
    ui_.setupUi(this);
    finishForm(this);
    setCloseBtnVisible(false);

    // On the device's thread, and perhaps when the dialog is gone.
    order_.progress = [self = QPointer<upgradeDlg>(this)](int total, int sent) {
        runLater(self, [=](upgradeDlg* dialog) { dialog->receiveValueChanged(sent, total); });
    };
    // By then the user sees the dialog.
    QTimer::singleShot(0, this, &upgradeDlg::start);
}

upgradeDlg::~upgradeDlg()
{
    if (!finished_)
        end();
}

void upgradeDlg::end()
{
    tellDevice([device = device_, order = order_]() mutable {
        return JTDeviceIoControl(device, JTDeviceIoCode::EndUpgrade, &order, &order);
    });
}

void upgradeDlg::start()
{
    if (JTDeviceIoControl(device_, JTDeviceIoCode::StartUpgrade, &order_, &order_) != DeviceResult::Ok)
        finish(false);
}

void upgradeDlg::receiveValueChanged(int sent, int total)
{
    if (finished_)
        return;
    if (total == 0)
        return finish(sent == -1);
    // Sending the file is the first half.
    const float percent = total == -1 ? float(sent / 2 + 50) : float(sent) / float(total) * 100 * 0.5f;
    if (percent > -1 && percent < 101)
        ui_.progressBar_Upgrade->setValue(int(percent));
}

void upgradeDlg::finish(bool succeeded)
{
    finished_ = true;
    ui_.progressBar_Upgrade->setValue(succeeded ? 100 : 0);
    end();
    DARED::MessageBox::Information(this, translated("K4705_Message", this),
                                   translated(succeeded ? "K6018_UpdateSuccess" : "K4723_UpFail", this));
    done(succeeded ? Accepted : Rejected);
}
