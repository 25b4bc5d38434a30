#include "pages/storage/storagecloudbind.h"

#include "page/form.h"
#include "page/texts.h"
#include "page/widgetvalue.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QUrl>

QString bindStateText(int state)
{
    switch (state) {
    case CJTCloudBindInfo::Unbound:
        return "K6541_Unbind";
    case CJTCloudBindInfo::Binding:
        return "K6547_Binding";
    case CJTCloudBindInfo::Bound:
        return "K6549_Bind";
    case CJTCloudBindInfo::BindFailed:
        return "K6548_BindFailedTip";
    }
    return {};
}

// What the device calls an address is a link only when a browser is to open it.
static QString linkTo(const QString& address)
{
    const QString scheme = QUrl(address).scheme();
    const QString text = address.toHtmlEscaped();
    return scheme == "http" || scheme == "https" ? QString("<a href=\"%1\">%1</a>").arg(text) : text;
}

StorageCloudBind::StorageCloudBind(const CJTCloudTypeInfo& service, CommonWidget* page)
    : CustomFrame(page)
    , page_(page)
    , service_(service)
    , poller_(page, 1000)
{
    ui_.setupUi(this);
    finishForm(this);
    setWindowTitle(service.name);
    showAll({ui_.label_user, ui_.lineEdit_user, ui_.label_pwd, ui_.lineEdit_pwd, ui_.label_bucket,
             ui_.lineEdit_bucket, ui_.label_area, ui_.lineEdit_area},
            service.authKind == CJTCloudTypeInfo::Key);
    showAll({ui_.label_clicknote, ui_.label_url, ui_.label_codenote, ui_.lineEdit_codeinput},
            service.authKind == CJTCloudTypeInfo::AccessCode);
    showAll({ui_.label_code, ui_.btn_copycode}, false);

    if (service.authKind == CJTCloudTypeInfo::Key) {
        showKey();
    } else if (service.authKind == CJTCloudTypeInfo::AccessCode) {
        CJTCodeAuthInfo request;
        request.cloudType = service.typeId;
        const auto ask = reading(page, JTDeviceIoCode::GetCloudAuthInfo, request);
        const auto take = [this](const Answer<CJTCodeAuthInfo>& answer) {
            if (answer.isOk())
                showCode(answer.record);
            return true;
        };
        take(ask());
        poller_.start(ask, take);
    }

    connect(ui_.btn_copycode, &QPushButton::clicked, this, [this] {
        if (!ui_.label_code->text().isEmpty())
            QGuiApplication::clipboard()->setText(ui_.label_code->text());
    });
    connect(ui_.btn_save, &QPushButton::clicked, this, [this] {
        bind();
        accept();
    });
    connect(ui_.btn_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void StorageCloudBind::showState(int bindState)
{
    const QString text = bindStateText(bindState);
    if (!text.isEmpty())
        setTextKey(ui_.label_status, text);
}

void StorageCloudBind::showKey()
{
    const auto stored = reading<CJTPwdAuthInfo>(page_, JTDeviceIoCode::GetCloudAuthInfo)();
    if (!stored.isOk())
        return;
    ui_.lineEdit_user->setText(stored.record.keyId);
    ui_.lineEdit_pwd->setText(stored.record.secret);
    ui_.lineEdit_bucket->setText(stored.record.bucket);
    ui_.lineEdit_area->setText(stored.record.region);
}

void StorageCloudBind::showCode(const CJTCodeAuthInfo& code)
{
    if (code.codeState == CJTCodeAuthInfo::UserEntersCode || code.codeState == CJTCodeAuthInfo::DeviceShowsCode) {
        const bool isEntered = code.codeState == CJTCodeAuthInfo::UserEntersCode;
        ui_.lineEdit_codeinput->setVisible(isEntered);
        showAll({ui_.label_code, ui_.btn_copycode}, !isEntered);
    }
    ui_.label_url->setText(linkTo(code.webAddress));
    ui_.label_code->setText(code.code);
}

void StorageCloudBind::bind()
{
    if (service_.authKind == CJTCloudTypeInfo::Key) {
        CJTPwdAuthInfo key;
        key.keyId = ui_.lineEdit_user->text();
        key.secret = ui_.lineEdit_pwd->text();
        key.bucket = ui_.lineEdit_bucket->text();
        key.region = ui_.lineEdit_area->text();
        writeConfig(page_->deviceHandle, JTDeviceIoCode::BindCloudAccount, key);
    } else if (service_.authKind == CJTCloudTypeInfo::AccessCode) {
        CJTCodeAuthInfo code;
        code.cloudType = service_.typeId;
        code.code = ui_.lineEdit_codeinput->text();
        writeConfig(page_->deviceHandle, JTDeviceIoCode::BindCloudAccount, code);
    }
}
