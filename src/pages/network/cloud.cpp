#include "pages/network/cloud.h"

#include "page/customini.h"
#include "pages/network/cloudaccount.h"

#include <QPainter>
#include <QTextDocument>

#include <memory>

#include <qrencode.h>

namespace {

constexpr int CodeSize = 180;

QString statusKeys(const CJTCloudCfg& cloud)
{
    if (!cloud.enable)
        return "K6284_Disable";
    switch (cloud.status) {
    case 0:
        return "K6303_NotConnected";
    case 1:
        return "K6285_Connecting";
    case 2:
        return "K8579_CloudStatus";
    case 3:
        break;
    default:
        return "K6284_Disable";
    }
    switch (cloud.failureReason) {
    case 1:
        return "{K6304_ConnectFailed}{K6341_ParseDomainFail}";
    case 2:
        return "{K6304_ConnectFailed}{K6302_ConnectServerFailed}";
    case 3:
        return "{K6304_ConnectFailed}{K6312_LoginAuthenticationFailed}";
    default:
        return "K6304_ConnectFailed";
    }
}

void setPlainToolTip(QWidget* widget, const QString& text)
{
    widget->setToolTip(Qt::mightBeRichText(text) ? Qt::convertFromPlainText(text) : text);
}

// What the app reads: the cloud ID, or a text in braces that the device spreads over its fields.
QString codeText(const CJTCloudCfg& cloud)
{
    QString text = cloud.cloudId.continuation;
    if (!text.startsWith('{'))
        return cloud.cloudId.main;
    for (const CloudText* next : {&cloud.webAddress, &cloud.iphoneAddress, &cloud.androidAddress}) {
        if (text.endsWith('}'))
            break;
        text += next->continuation;
    }
    return text;
}

}

CloudCfg::CloudCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetCloudCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.PushButton_Save, ui_.PushButton_Refresh);
    showAll({ui_.label_VerifiCode, ui_.label_VerifiCodeValue, ui_.pushButton}, false);
    fields.bind(ui_.CheckBox_Cloud, &CJTCloudCfg::enable);
    fields.showWhen(&CJTCloudCfg::unbindOffered, {ui_.pushButton});

    connect(ui_.pushButton, &QPushButton::pressed, this, [this] {
        // The dialog takes the release.
        ui_.pushButton->setDown(false);
        DialogCloudAccount dialog(this, loginRecord);
        run(dialog);
    });
}

void CloudCfg::fill()
{
    RecordPage::fill();
    const CJTCloudCfg& cloud = record();
    setTextKey(ui_.Label_Status_Value, statusKeys(cloud));

    const QString whole = cloud.cloudId.main.trimmed();
    const QStringList parts = whole.split(' ');
    const bool hasCode = parts.size() == 2;
    const QString id = hasCode ? parts[0] : whole;
    ui_.Label_ID_Value->setText(id);
    ui_.label_VerifiCodeValue->setText(hasCode ? parts[1] : QString());
    showAll({ui_.label_VerifiCode, ui_.label_VerifiCodeValue}, hasCode);
    ui_.Label_WebValue->setText(fontMetrics().elidedText(cloud.webAddress.main, Qt::ElideMiddle, 360));
    setPlainToolTip(ui_.Label_WebValue, cloud.webAddress.main);
    showAll({ui_.Label_Web, ui_.Label_WebValue}, customValue("UIStyle/HideIEWebAddr", 0).toInt() == 0);

    showCode(ui_.Image_CloudId, codeText(cloud), id);
    showCode(ui_.Image_Iphone, cloud.iphoneAddress.main, cloud.iphoneAddress.main);
    showCode(ui_.Image_Android, cloud.androidAddress.main, cloud.androidAddress.main);
    showAll({ui_.label_download, ui_.Image_Iphone, ui_.Label_Iphone, ui_.Image_Android, ui_.Label_Android},
            customValue("UIStyle/OnlyShowCloudID", 0).toInt() == 0
                && !deviceContext().offers(FunctionOption::HideAppCodes));
}

void CloudCfg::showCode(QLabel* image, const QString& text, const QString& toolTip)
{
    image->setPixmap(makeQrPixmap(text, CodeSize));
    setPlainToolTip(image, toolTip);
}

QPixmap CloudCfg::makeQrPixmap(const QString& text, int size) const
{
    constexpr int quietZone = 4;
    constexpr int smallestModule = 2;
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeString(text.toUtf8().constData(), 1, QR_ECLEVEL_L, QR_MODE_8, 1), QRcode_free);
    const int width = code ? code->width : 0;
    const int modules = width + 2 * quietZone;

    // Modules are whole pixels of the screen, or else a phone can't tell them apart.
    const qreal ratio = devicePixelRatioF();
    const int side = qMax(qRound(size * ratio), modules * qRound(smallestModule * ratio));
    const int module = side / modules;
    const int margin = (side - width * module) / 2;
    QPixmap pixmap(side, side);
    pixmap.fill(Qt::white);
    QPainter painter(&pixmap);
    for (int i = 0; i < width * width; ++i) {
        if (code->data[i] & 1)
            painter.fillRect(margin + i % width * module, margin + i / width * module, module, module, Qt::black);
    }
    painter.end();
    pixmap.setDevicePixelRatio(ratio);
    return pixmap;
}
