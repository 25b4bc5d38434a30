/*
 * Simulates the upkeep of a device: the reboot schedule, saving and loading settings as a JSON
 * file, and a firmware upgrade that merely reports progress. Export and import work on the stored
 * general settings and schedule, and share a format mark by which import knows its own files. One
 * upgrade object serves both the start and the end command.
 */
#include "simulator/contents.h"

#include "platform/base/thread.h"
#include "platform/config/system.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr int Refused = -1;
const char* const fileFormat = "simulated device settings";

const CJTSystemMaintain& request(const IJTConfig* object)
{
    // The cast throws std::bad_cast for an object of another type, and the pointer must not be
    // null.
    return dynamic_cast<const CJTSystemMaintain&>(*object);
}

bool exportSettings(const SimulatedDevice& device, const QString& path)
{
    const auto general = device.stored<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg);
    const auto schedule = device.stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
    const QJsonObject settings = {
        {"format", fileFormat},
        {"hostName", general.hostName},
        {"deviceNumber", general.deviceNumber},
        {"rebootDay", schedule.rebootDay},
        {"rebootHour", schedule.rebootHour},
        {"rebootMinute", schedule.rebootMinute},
    };
    const QByteArray contents = QJsonDocument(settings).toJson();
    QFile file(path);
    // QFile buffers what it writes, so a full disk may show up no earlier than the flush; success
    // needs all three steps.
    return file.open(QFile::WriteOnly) && file.write(contents) == contents.size() && file.flush();
}

bool importSettings(SimulatedDevice& device, const QString& path)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return false;
    const QJsonObject settings = QJsonDocument::fromJson(file.readAll()).object();
    // Checked before anything is stored, so a foreign file changes nothing. Broken JSON gives an
    // empty object and fails here as well.
    if (settings["format"].toString() != fileFormat)
        return false;
    // Starts from the stored settings, so fields that the file does not carry keep their values.
    auto general = device.stored<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg);
    general.hostName = settings["hostName"].toString();
    general.deviceNumber = settings["deviceNumber"].toInt();
    device.put(JTDeviceIoCode::GetGeneralCfg, general);
    auto schedule = device.stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
    schedule.rebootDay = settings["rebootDay"].toInt();
    schedule.rebootHour = settings["rebootHour"].toInt();
    schedule.rebootMinute = settings["rebootMinute"].toInt();
    device.put(JTDeviceIoCode::GetSystemMaintain, schedule);
    return true;
}

// Takes the file, then installs it, and says how far it is on a thread of its own.
class Upgrade : public CJTThread {
public:
    // The thread uses the members of this class, so it has to stop before they are destroyed; the
    // base destructor would run too late.
    ~Upgrade() override { ThreadStop(); }

    bool start(const CJTSystemMaintain& order)
    {
        QFile file(order.upgradeFile);
        // Refuses a second upgrade during a running one, a request without a progress callback,
        // and a file that is empty or cannot be opened.
        if (IsRunning() || !order.progress || !file.open(QFile::ReadOnly) || file.size() == 0)
            return false;
        // Finishes with an earlier run before the members it reads are replaced.
        ThreadStop();
        // Capped at 2^30 to fit an int. The size is all that is used of the file; its contents are
        // not read.
        size_ = int(std::min<qint64>(file.size(), 1 << 30));
        report_ = order.progress;
        ThreadStart();
        return true;
    }

protected:
    void run() override
    {
        constexpr int Steps = 20;
        // First phase: total and amount done, so a file of 1000 bytes reports 50, 100 and on to
        // 1000. The product is formed in 64 bits, as a large size times 20 would overflow an int.
        for (int i = 1; i <= Steps && sleep(50); ++i)
            report_(size_, int(qint64(size_) * i / Steps));
        // Second phase: -1 in place of the size marks the second number as a percentage, from 5 to
        // 100.
        for (int i = 1; i <= Steps && sleep(50); ++i)
            report_(-1, 100 * i / Steps);
        // The closing report is sent after a full run and left out when the upgrade was stopped.
        if (!stopRequested())
            report_(0, -1);
    }

private:
    int size_ = 0;
    std::function<void(int, int)> report_;
};

}

void putMaintenance(SimulatedDevice& device, bool camera)
{
    CJTSystemMaintain settings;
    settings.groupCapability = camera ? 0x2090d3 : 0x2ff7f7;
    settings.rebootDay = 2;
    settings.rebootHour = 3;
    settings.rebootMinute = camera ? 0 : 30;
    settings.minuteOffered = !camera;
    device.put(JTDeviceIoCode::GetSystemMaintain, settings);
    device.handle(JTDeviceIoCode::SetSystemMaintain, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        // Copies the three times alone, so the capabilities stored with the schedule cannot be
        // changed by a request.
        auto schedule = device.stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        schedule.rebootDay = request(in).rebootDay;
        schedule.rebootHour = request(in).rebootHour;
        schedule.rebootMinute = request(in).rebootMinute;
        device.put(JTDeviceIoCode::GetSystemMaintain, schedule);
        return int(DeviceResult::Ok);
    });

    device.handle(JTDeviceIoCode::ExportConfig, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        return exportSettings(device, request(in).exportFile) ? int(DeviceResult::Ok) : Refused;
    });
    device.handle(JTDeviceIoCode::ImportConfig, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        return importSettings(device, request(in).importFile) ? int(DeviceResult::Ok) : Refused;
    });

    // Owned jointly by the two handlers below; when the last of them goes, the destructor stops a
    // thread that is still running.
    const auto upgrade = std::make_shared<Upgrade>();
    device.handle(JTDeviceIoCode::StartUpgrade, [upgrade](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        return upgrade->start(request(in)) ? int(DeviceResult::Ok) : Refused;
    });
    device.handle(JTDeviceIoCode::EndUpgrade, [upgrade](const DeviceCall&, IJTConfig*, IJTConfig*) {
        upgrade->ThreadStop();
        return int(DeviceResult::Ok);
    });
}
