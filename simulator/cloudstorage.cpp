/*
 * Simulates the settings of cloud storage and the binding of a cloud account. The binding lives in
 * the device, while a shared request record holds what is still pending. BindCloudAccount starts a
 * request, reads of the binding count it down, and the last of these writes the outcome;
 * UnbindCloud drops it. After the setup the state changes through setBindState, which needs a
 * stored binding to start from.
 */
#include "simulator/contents.h"

#include "platform/config/storage.h"

// Upload directory and file length stay as stored. The account name is emptied unless the state is
// Bound, so a pending or failed binding shows none.
static void setBindState(SimulatedDevice& device, int type, int state)
{
    auto binding = device.stored<CJTCloudBindInfo>(JTDeviceIoCode::GetCloudBindInfo);
    binding.cloudType = type;
    binding.bindState = state;
    binding.account = state == CJTCloudBindInfo::Bound ? "front-office" : "";
    device.put(JTDeviceIoCode::GetCloudBindInfo, binding);
}

// An account is bound some questions after the request, if it can be.
static void putBinding(SimulatedDevice& device)
{
    struct Request {
        int readsLeft = 0;
        bool valid = false;
    };
    const auto request = std::make_shared<Request>();

    device.handle(JTDeviceIoCode::GetCloudBindInfo, [&device, request](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto binding = device.stored<CJTCloudBindInfo>(JTDeviceIoCode::GetCloudBindInfo);
        // BindCloudAccount sets the count to 3: the first two reads still answer Binding, and the
        // third settles it. At 0 the first test stops the decrement, so later reads leave the
        // state alone.
        if (request->readsLeft > 0 && --request->readsLeft == 0) {
            setBindState(device, binding.cloudType,
                         request->valid ? CJTCloudBindInfo::Bound : CJTCloudBindInfo::BindFailed);
            // Read again, or this answer would still show the state from before the change.
            binding = device.stored<CJTCloudBindInfo>(JTDeviceIoCode::GetCloudBindInfo);
        }
        return out->take(binding, binding) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
    device.handle(JTDeviceIoCode::SetCloudBindInfo, [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        auto binding = device.stored<CJTCloudBindInfo>(JTDeviceIoCode::GetCloudBindInfo);
        // Only the directory and the file length are taken over; a type, state or account sent
        // along is ignored.
        binding.uploadDirectory = call.sent<CJTCloudBindInfo>().uploadDirectory;
        binding.fileLength = call.sent<CJTCloudBindInfo>().fileLength;
        device.put(JTDeviceIoCode::GetCloudBindInfo, binding);
        return DeviceResult::Ok;
    });
    // Emptying the request stops a pending countdown, which could otherwise bind the account again
    // some reads later.
    device.handle(JTDeviceIoCode::UnbindCloud, [&device, request](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        *request = {};
        setBindState(device, call.sent<CJTCloudBindInfo>().cloudType, CJTCloudBindInfo::Unbound);
        return DeviceResult::Ok;
    });
    device.handle(JTDeviceIoCode::BindCloudAccount, [&device, request](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const int type = device.stored<CJTCloudBindInfo>(JTDeviceIoCode::GetCloudBindInfo).cloudType;
        // The type of the object sent decides what is checked: key id and secret, or a code. If it
        // is neither, both pointers are null and the request ends in BindFailed.
        const auto* key = dynamic_cast<const CJTPwdAuthInfo*>(call.in.get());
        const auto* code = dynamic_cast<const CJTCodeAuthInfo*>(call.in.get());
        request->valid = key ? !key->keyId.isEmpty() && !key->secret.isEmpty() : code && !code->code.isEmpty();
        request->readsLeft = 3;
        setBindState(device, type, CJTCloudBindInfo::Binding);
        return DeviceResult::Ok;
    });

    CJTPwdAuthInfo key;
    key.keyId = "AK4FRONTOFFICE";
    key.secret = "s9-Marigold-2210";
    key.region = "eu-north-1";
    key.bucket = "recordings";
    device.handle(JTDeviceIoCode::GetCloudAuthInfo, [key](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        if (auto* code = dynamic_cast<CJTCodeAuthInfo*>(out)) {
            code->webAddress = "https://drive.example.com/device?c=QX7-4KD";
            code->code = "QX7-4KD";
            code->codeState = code->cloudType == 3 ? CJTCodeAuthInfo::DeviceShowsCode : CJTCodeAuthInfo::UserEntersCode;
            return DeviceResult::Ok;
        }
        return out->take(key, key) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
}

void putCloudStorage(SimulatedDevice& device, bool camera)
{
    CJTCloudStorageCfg storage;
    storage.enable = true;
    storage.dualStream = camera;
    storage.cloudType = 1;
    storage.cloudTypes = {{1, "Object storage", CJTCloudTypeInfo::Key, true, true, true, true},
                          {2, "Web drive", CJTCloudTypeInfo::AccessCode, true, false, true, true},
                          {3, "Photo drive", CJTCloudTypeInfo::AccessCode, true, false, false, true},
                          {5, "Partner cloud", CJTCloudTypeInfo::Key, true, false, true, true}};
    for (int channel = 0; channel < device.channelCount(); ++channel) {
        CJTCloudChannelInfo info;
        // Picture upload is on for channels 0, 4, 8 and so on, recording upload for the even ones.
        info.picUpload = channel % 4 == 0;
        info.picEvent = true;
        info.recUpload = channel % 2 == 0;
        info.recEvent = info.recSub = true;
        info.streamChoiceOffered = true;
        storage.channels[channel] = info;
    }
    device.put(JTDeviceIoCode::GetCloudStorageCfg, storage);

    CJTCloudBindInfo binding;
    binding.cloudType = 1;
    binding.bindState = CJTCloudBindInfo::Bound;
    binding.account = "front-office";
    binding.uploadDirectory = "/recorder-1608";
    binding.fileLength = 64;
    // Has to be stored before the first call comes, as the handlers start from this object.
    device.put(JTDeviceIoCode::GetCloudBindInfo, binding);
    putBinding(device);
}
