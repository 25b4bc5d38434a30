#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_cloudstorage.h"

class StorageCloudBind;

// What the device uploads to a cloud service, and the account there.
class CloudStorage : public RecordPage<CJTCloudStorageCfg> {
    Q_OBJECT

public:
    explicit CloudStorage(QWidget* parent = nullptr);

    int writeRecord(int channel, CJTCloudStorageCfg& storage) override;

protected:
    void changeEvent(QEvent* event) override;
    bool load() override;
    void fill() override;

private:
    struct Upload {
        QCheckBox* box;
        bool CJTCloudChannelInfo::*enable;
    };

    const CJTCloudTypeInfo* chosenService() const;
    bool isBound() const;

    void showUploads();
    void choose(const Upload& upload);
    void updateUploads();
    void copyUploads();

    void showAccount();
    void takeBinding(const CJTCloudBindInfo& binding);
    void showBinding();
    void watchBinding();
    void changeBinding();
    int unbind(CJTCloudBindInfo binding);

    Ui::CloudStorage ui_;
    std::vector<Upload> uploads_;
    PartBindings<CJTCloudStorageCfg, CJTCloudChannelInfo> channelFields_{fields};
    // Nothing is written of it before it has been read.
    std::optional<CJTCloudBindInfo> binding_;
    Bindings<CJTCloudBindInfo> bindingFields_;
    // The service and the account that these fields are about.
    std::pair<int, QString> account_;
    QPointer<StorageCloudBind> dialog_;
    Poller poller_{this, 2000};
};
