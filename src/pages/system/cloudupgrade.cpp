#include "pages/system/cloudupgrade.h"

#include "platform/device/device.h"

namespace {

constexpr int Querying = 1;
constexpr int Downloading = 2;
constexpr int NewVersionFound = 4;
constexpr int Unavailable = 7;

constexpr int Done = -2;

// The download is the first half of the progress, and has to be through within this many steps.
constexpr int DownloadPercent = 50;
constexpr int MostDownloadSteps = 16;

QString statusText(int state)
{
    switch (state) {
    case Querying: return "K6011_Querying";
    case Downloading: return "K6012_Downloading";
    case 3: return "K6014_NetAbnormity";
    case NewVersionFound: return "K6015_FindNewVersion";
    case 5: return "K6016_CurrentVersionNew";
    case 6: return "K6017_OtherErrors";
    case 8: return "K0804_Error";
    default: return {};
    }
}

}

CloudUpgrade::CloudUpgrade(Operation operation)
    : operation_(std::move(operation))
{
}

void CloudUpgrade::watch()
{
    status.clear();
    progress.reset();
    canStart = false;
    canRefresh = true;
    next_ = Step::Query;
}

void CloudUpgrade::advance()
{
    if (next_ == Step::Query) {
        query();
    } else if (next_ == Step::Progress) {
        if (++stallTicks_ >= MostDownloadSteps && lastProgress_ < DownloadPercent) {
            stallTicks_ = 0;
            fail(Step::None);
            canRefresh = true;
            return;
        }
        readProgress();
        canStart = false;
        canRefresh = false;
    }
}

void CloudUpgrade::start()
{
    canStart = false;
    canRefresh = false;
    // The answer may be old: the device may have begun by itself, or for another user.
    if (!query() || found_.state == Downloading || found_.state == Unavailable)
        return;
    if (operation_(JTDeviceIoCode::StartCloudUpgrade, found_) != DeviceResult::Ok) {
        fail(Step::Query);
        return;
    }
    status = statusText(Downloading);
    showPercent(0);
    next_ = Step::Progress;
}

bool CloudUpgrade::query()
{
    next_ = Step::None;
    canStart = false;
    progress.reset();
    if (operation_(JTDeviceIoCode::QueryCloudUpgrade, found_) != DeviceResult::Ok) {
        status = "K6010_QueryVersionFailed";
        canRefresh = true;
        return false;
    }
    status = statusText(found_.state);
    canStart = found_.state == NewVersionFound;
    canRefresh = found_.state != Querying && found_.state != Downloading;
    if (found_.state == Querying) {
        next_ = Step::Query;
    } else if (found_.state == Downloading) {
        progress = QString();
        next_ = Step::Progress;
    }
    return true;
}

void CloudUpgrade::readProgress()
{
    CJTCloudUpgradeInfo answer;
    if (operation_(JTDeviceIoCode::GetCloudUpgradeProgress, answer) != DeviceResult::Ok) {
        fail(Step::Query);
    } else if (answer.state == Done) {
        lastProgress_ = stallTicks_ = 0;
        progress.reset();
        status = "K6018_UpdateSuccess";
        next_ = Step::None;
    } else if (answer.state < 0) {
        stallTicks_ = 0;
        fail(Step::Query);
    } else {
        lastProgress_ = answer.state;
        showPercent(answer.state);
        if (answer.state >= DownloadPercent)
            status = answer.state == DownloadPercent ? "K6013_Downloaded" : "K6019_Upgrading";
    }
}

void CloudUpgrade::showPercent(int percent)
{
    progress = QString("%1%").arg(percent);
}

void CloudUpgrade::fail(Step next)
{
    progress.reset();
    status = "K4723_UpFail";
    next_ = next;
}
