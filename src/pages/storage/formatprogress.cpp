#include "pages/storage/formatprogress.h"

#include "page/form.h"
#include "page/texts.h"
#include "platform/config/storage.h"

DialogWithProgressBar::DialogWithProgressBar(CommonWidget* page, quint32 code, int intervalMs)
    : CustomFrame(page)
    , poller_(page, intervalMs)
{
    ui_.setupUi(this);
    setWindowTitle("K3718_Format");
    finishForm(this);
    // Without the device there is nothing to wait for.
    connect(page, &CommonWidget::notePreview, this, &QDialog::reject);
    poller_.start(reading<CJTHDDCfg>(page, code),
                  [this](const Answer<CJTHDDCfg>& answer) { return showProgress(answer.isOk()); });
}

// True while there is something to wait for.
bool DialogWithProgressBar::showProgress(bool isAnswered)
{
    if (isAnswered) {
        ui_.progressBar_progress->setValue(100);
        DARED::MessageBox::Information(this, {}, translated("K2354_Success", this));
        accept();
    } else if (++silences_ == MostSilences) {
        DARED::MessageBox::Warning(this, {}, translated("K2356_Fail", this));
        reject();
    } else {
        // How far the device is, nobody knows.
        ui_.progressBar_progress->setValue((silences_ - 1) * 100 / MostSilences);
    }
    return !isAnswered && silences_ < MostSilences;
}
