/*
 * Edits which recordings and pictures each channel uploads to a cloud service, and binds the
 * device to an account there. Two records are at work: the storage settings, with their draft, and
 * the binding, which is read, polled and written by commands of its own. The upload boxes follow
 * the chosen service and each other. Each answer about the binding goes through takeBinding to
 * showBinding, which updates the account's controls and the dialog, if one is open.
 */
#include "pages/storage/cloudstorage.h"

#include "dialogs/copychannels.h"
#include "page/customini.h"
#include "pages/storage/storagecloudbind.h"
#include "pages/storage/uploadchoices.h"

#include <climits>

namespace {

using Channel = CJTCloudChannelInfo;

// The service with this type gets its own treatment: its directory and file length can't be
// edited, and it may be bound while the device is bound to another service.
constexpr int PartnerService = 5;

// The partner's own build chooses for the user what is uploaded there.
bool isPartnerBuild()
{
    return customValue("Name/CustomType", "").toString() == "511JT116";
}

}

CloudStorage::CloudStorage(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetCloudStorageCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btn_save, ui_.btn_refresh);
    fillChannels(ui_.cb_channel);
    ui_.btn_copy->setVisible(ui_.cb_channel->count() > 1);
    fields.bind(ui_.cb_enable, &CJTCloudStorageCfg::enable);
    fields.bind(ui_.cb_cloudType, &CJTCloudStorageCfg::cloudType);
    bindingFields_.bind(ui_.lineEdit_uploadDir, &CJTCloudBindInfo::uploadDirectory);
    bindingFields_.bind(ui_.lineEdit_fileLen, &CJTCloudBindInfo::fileLength);
    ui_.lineEdit_fileLen->setRange(0, INT_MAX);

    uploads_ = {{ui_.cb_picture, &Channel::picUpload},
                {ui_.cb_pic_general, &Channel::picGeneral},
                {ui_.cb_pic_event, &Channel::picEvent},
                {ui_.cb_record, &Channel::recUpload},
                {ui_.cb_rec_general, &Channel::recGeneral},
                {ui_.cb_rec_event, &Channel::recEvent},
                {ui_.cb_rec_mainstream, &Channel::recMain},
                {ui_.cb_rec_substream, &Channel::recSub}};
    for (const Upload& upload : uploads_) {
        channelFields_.bind(upload.box, upload.enable);
        // The signal is clicked, which setChecked doesn't emit. So choose can set all the boxes
        // without being called again.
        connect(upload.box, &QCheckBox::clicked, this, [this, upload] { choose(upload); });
    }
    channelFields_.showWhen(&Channel::streamChoiceOffered, {ui_.cb_rec_mainstream, ui_.cb_rec_substream});

    const auto chosen = qOverload<int>(&QComboBox::currentIndexChanged);
    connect(ui_.cb_channel, chosen, this, &CloudStorage::showUploads);
    connect(ui_.cb_cloudType, chosen, this, [this] {
        updateUploads();
        showBinding();
    });
    connect(ui_.cb_enable, &QCheckBox::clicked, this, &CloudStorage::showBinding);
    connect(ui_.btn_operator, &QPushButton::clicked, this, &CloudStorage::changeBinding);
    connect(ui_.btn_copy, &QPushButton::clicked, this, &CloudStorage::copyUploads);
    updateUploads();
    showBinding();
}

bool CloudStorage::load()
{
    if (!RecordPage::load())
        return false;
    CJTCloudBindInfo binding;
    binding.requestByte = true;
    // Forgotten before reading, so that a failed read leaves no binding rather than an old one.
    // The page loads all the same, and writeRecord then leaves the binding alone.
    binding_.reset();
    if (read(JTDeviceIoCode::GetCloudBindInfo, binding) == DeviceResult::Ok)
        binding_ = binding;
    return true;
}

void CloudStorage::fill()
{
    {
        // Clearing and adding change the current index. Unblocked, the handlers would run on a
        // half-filled list. The list is filled before the record is shown, as its type can only be
        // selected among entries that exist.
        const QSignalBlocker quiet(ui_.cb_cloudType);
        ui_.cb_cloudType->clear();
        for (const CJTCloudTypeInfo& service : record().cloudTypes)
            ui_.cb_cloudType->addItem(service.name, service.typeId);
    }
    RecordPage::fill();
    showUploads();
    showAccount();
    showBinding();
    watchBinding();
}

int CloudStorage::writeRecord(int, CJTCloudStorageCfg& storage)
{
    const int result = write(JTDeviceIoCode::SetCloudStorageCfg, storage);
    if (!binding_)
        return result;
    // Starts from what the device last told, so that the fields without an editor go back
    // unchanged.
    CJTCloudBindInfo binding = *binding_;
    bindingFields_.store(binding);
    const int bindingResult = write(JTDeviceIoCode::SetCloudBindInfo, binding);
    // Both are written even if the first fails, and the first failure is the one reported: 0 and 7
    // give 7, 5 and 7 give 5.
    return result ? result : bindingResult;
}

// Null when nothing is selected or the record has no such service. The result points into the
// record, so it must not be kept across a new read.
const CJTCloudTypeInfo* CloudStorage::chosenService() const
{
    const QVariant type = ui_.cb_cloudType->currentData();
    return type.isValid() ? findBy(record().cloudTypes, &CJTCloudTypeInfo::typeId, type.toInt()) : nullptr;
}

void CloudStorage::showUploads()
{
    const int shown = ui_.cb_channel->currentData().toInt();
    // The channel is captured by value, so this still names the same one after the box has moved
    // on. Null stands for a channel that the record has no entry for.
    channelFields_.showPart(draft(), [shown](CJTCloudStorageCfg& storage) {
        const auto found = storage.channels.find(shown);
        return found == storage.channels.end() ? nullptr : &found->second;
    });
    updateUploads();
}

// Gathers the boxes into one set of choices, lets chooseUpload settle what the click means for the
// others, and shows the result. The clicked box already has its new state here.
void CloudStorage::choose(const Upload& upload)
{
    Channel choices;
    for (const Upload& each : uploads_)
        choices.*each.enable = each.box->isChecked();
    chooseUpload(choices, upload.enable, upload.box->isChecked(), record().dualStream);
    for (const Upload& each : uploads_)
        each.box->setChecked(choices.*each.enable);
    updateUploads();
}

void CloudStorage::updateUploads()
{
    const CJTCloudTypeInfo* service = chosenService();
    // In the partner's build with the partner's service, pictures are locked on every device, but
    // recordings stay open on a camera if the service takes them. A device that is no camera has
    // both locked.
    const bool isFixed = service && service->typeId == PartnerService && isPartnerBuild();
    const bool pictures = service && service->pictureUpload && !isFixed;
    const bool records =
        service && service->recordUpload && !(isFixed && !deviceContext().deviceInfo.isCamera());
    ui_.cb_picture->setEnabled(pictures);
    ui_.cb_record->setEnabled(records);
    for (QWidget* each : {ui_.cb_pic_general, ui_.cb_pic_event})
        each->setEnabled(pictures && ui_.cb_picture->isChecked());
    for (QWidget* each : {ui_.cb_rec_general, ui_.cb_rec_event, ui_.cb_rec_mainstream, ui_.cb_rec_substream})
        each->setEnabled(records && ui_.cb_record->isChecked());
}

void CloudStorage::copyUploads()
{
    if (!isLoaded())
        return noteError("K0645_SaveFailed");
    CJTCloudStorageCfg edited = draft();
    fields.store(edited);
    const int source = ui_.cb_channel->currentData().toInt();
    const auto from = edited.channels.find(source);
    if (from == edited.channels.end())
        return;
    // Works on a copy of the draft, so cancelling changes nothing. Only the upload switches are
    // copied: whether a target offers a choice of streams remains its own. Targets without an
    // entry are skipped, not added, which also keeps the iterator to the source valid.
    const bool confirmed = copyToChannels(this, source, {}, [&](int channel) {
        const auto target = edited.channels.find(channel);
        if (target != edited.channels.end()) {
            for (const Upload& each : uploads_)
                target->second.*each.enable = from->second.*each.enable;
        }
        return true;
    });
    if (!confirmed)
        return;
    // Only the channels: the rest of the page has not been saved.
    CJTCloudStorageCfg request = record();
    request.channels = edited.channels;
    if (!noteOutcome(write(JTDeviceIoCode::SetCloudStorageChannels, request)))
        return;
    // Without reading the page again, which would drop the edits of its other fields.
    amend([&](CJTCloudStorageCfg& storage) { storage.channels = request.channels; });
    showUploads();
}

// True only for the service that is selected. A device bound to type 2 counts as unbound while
// type 3 is shown.
bool CloudStorage::isBound() const
{
    const CJTCloudTypeInfo* service = chosenService();
    return service && binding_ && binding_->bindState == CJTCloudBindInfo::Bound
        && binding_->cloudType == service->typeId;
}

void CloudStorage::showAccount()
{
    const CJTCloudBindInfo binding = binding_.value_or(CJTCloudBindInfo());
    bindingFields_.show(binding);
    // Remembered so that takeBinding can tell a new account from the one whose fields are already
    // on screen, and doesn't overwrite edits with every poll.
    account_ = {binding.cloudType, binding.account};
}

void CloudStorage::takeBinding(const CJTCloudBindInfo& binding)
{
    binding_ = binding;
    // What the user edits for an account stays, also while the device has lost it for a moment.
    if (binding.bindState == CJTCloudBindInfo::Bound && account_ != std::pair(binding.cloudType, binding.account))
        showAccount();
    showBinding();
}

void CloudStorage::showBinding()
{
    const CJTCloudTypeInfo* service = chosenService();
    const bool on = ui_.cb_enable->isChecked();
    const bool bound = isBound();
    // The order of the terms matters: bound implies that there is a service, so it can be followed
    // here and below.
    const bool isEditable = on && bound && service->typeId != PartnerService;
    ui_.cb_cloudType->setEnabled(on);
    // changeBinding dereferences both the service and the binding without a test, so the button
    // must stay disabled while either is missing.
    ui_.btn_operator->setEnabled(on && service && binding_);
    ui_.lineEdit_uploadDir->setEnabled(isEditable);
    ui_.lineEdit_fileLen->setEnabled(isEditable && service->fileLengthEditable);
    showAll({ui_.label_operator, ui_.btn_operator}, service && service->operatorRowShown);
    setTextKey(ui_.btn_operator, bound ? "K6550_Remove" : "K6549_Bind");

    const int status = binding_ ? binding_->status : 0;
    ui_.label_netstatus->setVisible(status == CJTCloudBindInfo::NetworkAbnormal
                                    || status == CJTCloudBindInfo::SpaceFull);
    setTextKey(ui_.label_netstatus, status == CJTCloudBindInfo::SpaceFull ? "K6553_TheSpaceIsFilled"
                                                                          : "K6014_NetAbnormity");
    if (!binding_)
        return;
    if (dialog_)
        dialog_->showState(binding_->bindState);
    if (bound) {
        // The account's name is no key.
        setTextKey(ui_.label_status, {});
        ui_.label_status->setText(translated("K6551_Bind") + " " + binding_->account);
        return;
    }
    // Bound, but to another service: for the one shown here that reads as unbound.
    const bool isOther = binding_->bindState == CJTCloudBindInfo::Bound;
    const QString state = bindStateText(isOther ? CJTCloudBindInfo::Unbound : binding_->bindState);
    if (!state.isEmpty())
        setTextKey(ui_.label_status, state);
}

void CloudStorage::changeEvent(QEvent* event)
{
    RecordPage::changeEvent(event);
    // The status with the account's name is put together from translated text, so it has to be
    // built again for the new language.
    if (event->type() == QEvent::LanguageChange)
        showBinding();
}

void CloudStorage::watchBinding()
{
    poller_.start(reading<CJTCloudBindInfo>(this, JTDeviceIoCode::GetCloudBindInfo), [this](const auto& answer) {
        if (answer.isOk())
            takeBinding(answer.record);
        // True keeps the polling going. An answer that failed changes nothing, and the last known
        // binding stays on screen.
        return true;
    });
}

void CloudStorage::changeBinding()
{
    // A copy, since the dialog below runs for a while and the record may be replaced meanwhile.
    const CJTCloudTypeInfo service = *chosenService();
    CJTCloudBindInfo binding = *binding_;
    binding.cloudType = service.typeId;
    if (isBound()) {
        if (confirm("", "K6552_AreYouSureRemoveTheCloud") && unbind(binding) != DeviceResult::Ok)
            noteError("K6404_OperationFail");
        return;
    }
    if (binding_->bindState == CJTCloudBindInfo::Bound && service.typeId != PartnerService) {
        warn("", "K6571_RemoveAnotherCloudTip");
        return;
    }
    // Any former binding is removed before a new one is made. The result is not looked at; the
    // dialog begins with the state that binding_ has afterwards.
    unbind(binding);
    StorageCloudBind dialog(service, this);
    dialog.showState(binding_->bindState);
    if (service.typeId == PartnerService && isPartnerBuild())
        return dialog.bind();
    // From here on showBinding passes each new state to the dialog. The QPointer becomes null by
    // itself when the dialog goes out of scope.
    dialog_ = &dialog;
    run(dialog);
}

int CloudStorage::unbind(CJTCloudBindInfo binding)
{
    const int result = write(JTDeviceIoCode::UnbindCloud, binding);
    // An answer that is on its way may be older than this.
    watchBinding();
    if (read(JTDeviceIoCode::GetCloudBindInfo, binding) == DeviceResult::Ok)
        takeBinding(binding);
    // takeBinding leaves the fields alone when the device is not bound. After a removal they are
    // renewed here, so that the old account's values don't linger.
    if (result == DeviceResult::Ok)
        showAccount();
    return result;
}
