#include "shell/pagetable.h"

#include "page/texts.h"
#include "pages/admin/log.h"
#include "pages/admin/maintenance.h"
#include "pages/admin/onlineusers.h"
#include "pages/admin/useraccounts.h"
#include "pages/alarm/alarmports.h"
#include "pages/alarm/exceptionhandle.h"
#include "pages/alarm/lightdeterrence.h"
#include "pages/alarm/motion.h"
#include "pages/alarm/networkinput.h"
#include "pages/channel/audio.h"
#include "pages/channel/auxoutput.h"
#include "pages/channel/channelmode.h"
#include "pages/channel/channelmodeex.h"
#include "pages/channel/channelosd.h"
#include "pages/channel/channelstatus.h"
#include "pages/channel/channelzero.h"
#include "pages/channel/crop.h"
#include "pages/channel/encoding.h"
#include "pages/channel/fisheye.h"
#include "pages/channel/interestareas.h"
#include "pages/channel/privacymasks.h"
#include "pages/channel/remotechannels.h"
#include "pages/channel/stitching.h"
#include "pages/face/faceadvance.h"
#include "pages/face/facecompare.h"
#include "pages/face/facedatabase.h"
#include "pages/face/faceoverlay.h"
#include "pages/face/facerule.h"
#include "pages/face/facestream.h"
#include "pages/face/previewsnapshot.h"
#include "pages/heatmap/crowddensity.h"
#include "pages/heatmap/heatmapapply.h"
#include "pages/heatmap/heatmaprule.h"
#include "pages/heatmap/peoplecounting.h"
#include "pages/image/channelimage.h"
#include "pages/image/illumination.h"
#include "pages/network/accesscontrol.h"
#include "pages/network/bonjour.h"
#include "pages/network/cloud.h"
#include "pages/network/ddns.h"
#include "pages/network/email.h"
#include "pages/network/ftp.h"
#include "pages/network/https.h"
#include "pages/network/ipv6.h"
#include "pages/network/mobilenet.h"
#include "pages/network/multicast.h"
#include "pages/network/ntp.h"
#include "pages/network/pppoe.h"
#include "pages/network/snmp.h"
#include "pages/network/tcpip.h"
#include "pages/network/upnp.h"
#include "pages/network/upnptm.h"
#include "pages/network/wifi.h"
#include "pages/ptz/clear.h"
#include "pages/ptz/osd.h"
#include "pages/ptz/parkaction.h"
#include "pages/ptz/serial.h"
#include "pages/ptz/timedtasks.h"
#include "pages/ptz/tracking.h"
#include "pages/smart/aiconfig.h"
#include "pages/smart/arearules.h"
#include "pages/smart/audioexception.h"
#include "pages/smart/linecrossing.h"
#include "pages/smart/passlinereport.h"
#include "pages/smart/picturerules.h"
#include "pages/smart/smartplan.h"
#include "pages/storage/cloudstorage.h"
#include "pages/storage/hddadvancecfg.h"
#include "pages/storage/hddbasecfg.h"
#include "pages/storage/nascfg.h"
#include "pages/storage/raid.h"
#include "pages/storage/recordcfg.h"
#include "pages/storage/recordcontrol.h"
#include "pages/storage/smartcfg.h"
#include "pages/storage/snapcfg.h"
#include "pages/system/displaycfg.h"
#include "pages/system/encodesmart.h"
#include "pages/system/generalinfo.h"
#include "pages/system/patrol.h"
#include "pages/system/recordstatus.h"
#include "pages/system/systeminfo.h"
#include "pages/system/timecfg.h"
#include "pages/system/tourcfg.h"
#include "pages/vehicle/platecompare.h"
#include "pages/vehicle/platelibraries.h"
#include "pages/vehicle/targetrules.h"

namespace {

constexpr int Top = PageRow::Top;
constexpr int PlainTile = 7;

using Condition = PageRow::Condition;

Condition operator&&(Condition a, Condition b)
{
    return [a, b](const TreeFacts& facts, int page) { return a(facts, page) && b(facts, page); };
}

Condition operator||(Condition a, Condition b)
{
    return [a, b](const TreeFacts& facts, int page) { return a(facts, page) || b(facts, page); };
}

Condition no(Condition a)
{
    return [a](const TreeFacts& facts, int page) { return !a(facts, page); };
}

template <class Test>
Condition when(Test test)
{
    return [test](const TreeFacts& facts, int) { return bool(test(facts)); };
}

Condition may(UserRight right)
{
    return when([right](const TreeFacts& facts) { return facts.device.may(right); });
}

template <class Option>
Condition has(Option option)
{
    return when([option](const TreeFacts& facts) { return facts.device.offers(option); });
}

// Known not to have it: false as well while the device's abilities are unknown.
template <class Option>
Condition lacks(Option option)
{
    return when([option](const TreeFacts& facts) { return facts.device.abilityValid && !facts.device.offers(option); });
}

Condition isType(const std::set<int>& types)
{
    return when([types](const TreeFacts& facts) {
        return facts.device.deviceInfoValid && types.count(facts.device.deviceInfo.deviceType);
    });
}

Condition isOtherThan(const std::set<int>& types)
{
    return when([types](const TreeFacts& facts) {
        return facts.device.deviceInfoValid && !types.count(facts.device.deviceInfo.deviceType);
    });
}

Condition counts(int CJTDeviceInfo::*count)
{
    return when([count](const TreeFacts& facts) { return facts.device.deviceInfo.*count > 0; });
}

Condition shown(int page)
{
    return when([page](const TreeFacts& facts) { return facts.shown.count(page); });
}

Condition allowed(int page)
{
    return when([page](const TreeFacts& facts) { return facts.hasPageRight(page); });
}

const Condition always = when([](const TreeFacts&) { return true; });
// The client's page rights let the user open the row's own page.
const Condition allowedHere = [](const TreeFacts& facts, int page) { return facts.hasPageRight(page); };
const Condition userKnown = when([](const TreeFacts& facts) { return facts.device.userAuthValid; });
const Condition notWeb = when([](const TreeFacts& facts) { return !facts.webDevice; });
const std::set<int> camera = {CJTDeviceInfo::Camera};
const std::set<int> withoutScreens = {CJTDeviceInfo::Camera, 102, 104};

template <class Page>
CommonWidget* create(QWidget* parent)
{
    return new Page(parent);
}

CommonWidget* createHostedMotion(QWidget* parent)
{
    return new motionDetectEvent(parent, true);
}

PageRow::Text key(const char* text)
{
    return [text](const TreeFacts&) { return translated(text); };
}

// The same in every language.
PageRow::Text plain(const char* text)
{
    return [text](const TreeFacts&) { return QString(text); };
}

PageRow group(int id, const char* text, int tile, Condition condition = always)
{
    return {id, Top, key(text), tile, condition, nullptr, true};
}

PageRow page(int id, int parent, PageRow::Text text, Condition condition, PageRow::Creator create,
             int tile = PlainTile)
{
    return {id, parent, text, tile, condition, create, false};
}

PageRow page(int id, int parent, const char* text, Condition condition, PageRow::Creator create,
             int tile = PlainTile)
{
    return page(id, parent, key(text), condition, create, tile);
}

// The text is for a page that hosts this one.
PageRow hidden(int id, PageRow::Creator create, const char* text = "")
{
    return page(id, PageRow::Hidden, text, always, create);
}

QString natOrUpnp(const TreeFacts& facts)
{
    return translated(facts.device.offers(FunctionOption::NatName) ? "K6036_NAT" : "K6037_UPNP");
}

QString mobileNetworks(const TreeFacts& facts)
{
    const bool has3G = facts.device.offers(FunctionOption::Mobile3G);
    const bool has4G = facts.device.offers(FunctionOption::Mobile4G);
    return has3G && has4G ? "3G/4G" : has3G ? "3G" : "4G";
}

std::vector<PageRow> makeTable()
{
    using F = FunctionOption;
    using C = CustomOption;
    using G = CgiOption;
    using R = UserRight;
    const Condition network = may(R::Network) && allowedHere;
    const Condition deviceNetwork = network && notWeb;
    const Condition anyUser = userKnown && allowedHere;

    return {
        group(8, "K6024_Setting", 0),
        page(1, 8, "K6025_SystemInfo", may(R::SystemInfo) && allowedHere, create<systemInfo>),
        page(2, 8, "K6026_General", may(R::General) && allowedHere, create<generalInfo>),
        page(3, 8, "K6027_TimeSetup", may(R::General) && allowedHere, create<timeCfg>),
        page(51, 8, "ugm_authdisp.OutputConfig", may(R::DisplayOutput) && isOtherThan(withoutScreens) && allowedHere,
             create<DisplayCfg>),
        page(38, 8, "K6028_UserAccount", may(R::Accounts) && allowedHere, create<UserAccount>),
        page(147, 8, "K4550_PgMaintain", may(R::Maintenance) && allowedHere, create<SystemMaintain>),
        page(6, 8, "K6029_Log", may(R::Log) && allowedHere, create<logDlg>),
        page(165, 8, "K6030_OnlineUser", has(F::OnlineUsers) && allowedHere, create<OnlineUserCfg>),
        page(146, 8, "K6031_RecordStatus", has(F::RecordStatus) && allowedHere, create<RecordStatus>),
        page(7, 8, "K6032_Patrol", has(F::Patrol) && allowedHere, create<Patrol>),
        page(194, 8, "K8535_EncodeSmart", has(F::SmartEncode) && allowedHere, create<EncodeSmart>),

        group(148, "{K6033_Network} {K6034_Base}", 1),
        page(150, 148, "TCP/IP", network, create<TcpIp>),
        page(151, 148, "IPv6", network && has(C::IPv6), create<IPv6cfg>),
        page(16, 148, "K6035_DDNS", deviceNetwork, create<DdnsCfg>),
        page(18, 148, natOrUpnp, deviceNetwork, create<UpnpCfg>),
        page(143, 148, "UPnP-TM", deviceNetwork && has(F::UpnpTm), create<UpnpTm>),
        page(109, 148, "K6038_Cloud", deviceNetwork && has(F::Cloud), create<CloudCfg>),
        page(168, 148, "Bonjour", deviceNetwork && has(F::Bonjour), create<BonjourCfg>),
        page(167, 148, "K6039_Multicast", deviceNetwork && has(F::Multicast), create<MulticatCfg>),
        page(44, 148, "K6040_AccessControl", deviceNetwork && lacks(F::NoAccessControl),
             create<AccessControlCfg>),

        group(149, "{K6033_Network} {K6041_Advanced}", 2),
        page(57, 149, "K6042_FTP", deviceNetwork && has(C::Ftp), create<FTPcfg>),
        page(20, 149, "K6043_NTP", deviceNetwork && has(F::Ntp), create<NtpCfg>),
        page(14, 149, "K6044_Email", deviceNetwork && has(F::Email), create<EmailCfg>),
        page(93, 149, mobileNetworks, deviceNetwork && (has(F::Mobile3G) || has(F::Mobile4G)), create<MobileNetCfg>),
        page(108, 149, "K6045_Wifi", deviceNetwork && has(F::Wifi), create<WIFI>),
        page(17, 149, "PPPOE", deviceNetwork && has(F::PPPoE), create<PPPOECfg>),
        page(153, 149, "SNMP", deviceNetwork && has(F::Snmp), create<snmpCfg>),
        page(154, 149, "HTTPS", deviceNetwork && has(F::Https), create<httpCfg>),

        group(25, "K6046_PTZ", 8,
              (may(R::Ptz) && (has(C::PtzSerial) || has(C::PtzOsd))) || has(C::PtzWatch) || has(C::PtzClear)
                  || has(F::PtzSmartTrack)),
        page(26, 25, "ugm_authdisp.PtzConfig", may(R::Ptz) && has(C::PtzSerial) && allowedHere,
             create<channelPTZConfig>),
        page(27, 25, "K6047_Watch", has(C::PtzWatch) && allowedHere, create<PtzWatch>),
        page(28, 25, "K6048_LimparConfig", has(C::PtzClear) && allowedHere, create<PtzConfigClear>),
        page(29, 25, "OSD", may(R::Ptz) && has(C::PtzOsd) && allowedHere, create<PtzOSDCfg>),
        page(30, 25, "K6049_SmartMoving", has(F::PtzSmartTrack) && allowedHere, create<PtzSmartTrack>),
        page(182, 25, "K6050_TimingTask", has(C::PtzTimedTasks), create<ptztimingtask>),

        group(110, "K6051_ChannelManagement", 3),
        page(145, 110, "ugm_authdisp.ChannelType",
             (may(R::ChannelType) || may(R::RemoteChannels)) && no(isType(camera)) && has(F::ChannelTypeEx)
                 && allowedHere,
             create<ChannelModeCfgEx>),
        page(111, 110, "ugm_authdisp.ChannelType",
             may(R::ChannelType) && no(isType(camera)) && no(has(F::ChannelTypeEx) && allowed(145)) && allowedHere,
             create<ChannelMode>),
        page(9, 110, "ugm_authdisp.EncodeConfig", may(R::Encoding) && allowedHere, create<codeCfg>),
        page(158, 110, "K6052_RegionSplice", may(R::Encoding) && allowed(9) && notWeb && allowedHere,
             create<areaCover>),
        page(142, 110, "K3544_Audio", has(F::Audio) && allowedHere, create<audioConfig>),
        page(116, 110, "ROI", has(F::Roi) && allowedHere, create<ROIConfig>),
        page(159, 110, "K6053_BlackConfig",
             lacks(F::NoCrop) && may(R::DisplayOutput) && isOtherThan(withoutScreens)
                 && counts(&CJTDeviceInfo::analogChannelCount) && allowedHere,
             create<channelCropCfg>),
        page(113, 110, "K6054_ChannelStatus", may(R::RemoteChannels) && allowedHere && lacks(F::NoChannelStatus),
             create<channelStatus>),
        page(112, 110, "K6055_RemoteChannelConfigure",
             may(R::RemoteChannels) && counts(&CJTDeviceInfo::digitalChannelCount) && allowedHere,
             create<ChannelSetting>),
        page(75, 110, "K6056_ImageSetting", may(R::Image) && allowedHere, create<ChannelImageCfg>),
        page(197, 110, "K8603_Illumination",
             may(R::Image) && allowedHere && has(F::Illumination) && lacks(F::IlluminationInImagePage),
             create<Illumination>),
        page(114, 110, "K6057_OSDSetting", may(R::Encoding) && allowedHere, create<ChannelOSDCfg>),
        page(115, 110, "K6058_FishEye", has(F::FishEye) && allowedHere, create<FishEye>),
        page(166, 110, "K6059_CVBS", has(F::Cvbs) && allowedHere, create<CVBSCfg>),

        group(117, "K6060_ChannelZero", 10, has(F::ZeroChannel)),
        page(118, 117, "ugm_authdisp.EncodeConfig", allowedHere, create<ZeroChannelCodeCfg>),

        group(22, "K6061_Alarm", 4),
        page(160, 22, "K6062_MotionDetection", may(R::Events) && has(AlarmOption::Motion) && allowedHere,
             create<motionDetectEvent>),
        page(161, 22, "K3561_VideoLost", may(R::Events) && has(AlarmOption::VideoLoss) && allowedHere,
             create<videoLossEvent>),
        page(162, 22, "K3560_VideoShelter", may(R::Events) && has(AlarmOption::Occlusion) && allowedHere,
             create<videoOcclusion>),
        page(193, 22, "K7064_WhiltLightDeter", may(R::Events) && has(G::LightDeterrence) && allowedHere,
             create<lightdeter>),
        page(163, 22, "K0050_AlarmIn",
             may(R::AlarmPorts) && counts(&CJTDeviceInfo::alarmInCount) && has(AlarmOption::AlarmInput) && allowedHere,
             create<alarmInEvent>),
        page(164, 22, "K6063_AlarmOut", may(R::AlarmPorts) && counts(&CJTDeviceInfo::alarmOutCount) && allowedHere,
             create<alarmOutEvent>),
        page(35, 22, "K6064_Abnormality", may(R::AlarmPorts) && has(F::Exceptions) && allowedHere,
             create<exceptionHandle>),
        page(183, 22, "K6065_NetAlarm", may(R::AlarmPorts) && has(F::NetAlarm) && allowedHere, create<netalarmevent>),

        group(119, "K6066_SmartEvent", 5),
        page(133, 119, "K8680_AiConfig", may(R::Ai), create<aiConfig>),

        group(185, "K6077_BodyDetection", 15, has(G::Body) && lacks(G::HideBody) && allowedHere),
        page(186, 185, "K6034_Base", always, create<bodydetect>),
        group(187, "K8034_VehicleShapeDetection", 17, has(G::Vehicle) && lacks(G::HideVehicle) && allowedHere),
        page(188, 187, "K6034_Base", always, create<vehicledetect>),

        page(176, Top, "K7024_FaceDatabase", anyUser && has(F::FaceDatabase), create<FaceDatabase>, 12),
        group(177, "K7025_FaceSnapshot", 13),
        page(178, 177, "K7026_FaceStream", anyUser && has(F::FaceStream), create<FaceStreamSetting>),
        page(179, 177, "k7027_PreviewSnapshot", anyUser && has(F::PreviewSnapshot), create<PreviewSnapshot>),
        page(180, Top, "K6872_FaceCompare", anyUser && has(SmartOption::FaceCompare), create<smarteventfacecompare>,
             14),

        group(189, "K8036_LicencePlate", 16),
        page(191, 189, "K8038_LicencePlateCompare", anyUser && has(G::PlateCompare), create<licenceplateCompare>),
        page(190, 189, "K8037_LicencePlateSnap", anyUser && has(G::PlateSnapshot), create<licenceplate>),
        page(192, 189, "K8040_LPLibrary", anyUser && has(G::PlateLibrary), create<licenceplatedatabase>),

        group(157, "K6081_StorageSetting", 6),
        page(138, 157, "K6034_Base", may(R::Disks) && has(F::Disks) && allowedHere, create<HDDBaseCfg>),
        page(139, 157, "K6041_Advanced", shown(138) && isOtherThan(camera) && allowedHere, create<HDDAdvanceCfg>),
        page(140, 157, "K6082_HardDiskSmart", shown(138) && has(C::DiskSmart) && allowedHere, create<smartCfg>),
        page(19, 157, plain("NAS"), shown(138) && has(F::Nas) && allowedHere, create<NasCfg>),
        page(184, 157, plain("RAID"), shown(138) && has(G::Raid) && allowedHere, create<RAID>),
        page(144, 157, "K6083_CloudStorage", network && has(F::CloudStorage), create<CloudStorage>),
        page(11, 157, "ugm_authdisp.RecordConfig", may(R::Recording) && allowedHere, create<RecordCfg>),
        page(39, 157, "K6084_SnapshotSetting", may(R::Snapshot) && allowedHere, create<SnapCfg>),
        page(37, 157, "ugm_authdisp.RecordMode", may(R::RecordMode) && allowedHere && isOtherThan(camera),
             create<RecordControl>),

        hidden(47, create<TourCfg>),
        hidden(76, create<ChannelImageStitching>),
        hidden(120, create<smartEventCrossLine>, "K3565_LineCrossing"),
        hidden(121, create<smartEventAreaIntrusion>, "K4749_AreaSmartEvent"),
        hidden(122, create<smartEventAreaIn>, "K6069_RegionEntrance"),
        hidden(123, create<smartEventAreaOut>, "K6070_RegionExiting"),
        hidden(124, create<smartEventAreaMove>, "K6071_FastMoving"),
        hidden(125, create<smartEventAreaLeft>, "K6067_UnattendedObject"),
        hidden(126, create<smartEventAreaLose>, "K6068_ObjectMissing"),
        hidden(127, create<smartEventWanderDetect>, "K6073_LoiteringDetection"),
        hidden(128, create<smartEventPersonGether>, "K6074_PeopleGatheringDetection"),
        hidden(129, create<smartEventParkingDetect>, "K6075_ParkingDetection"),
        hidden(130, create<SmartEventVirtualFocal>, "K6078_BlurredDetection"),
        hidden(131, create<smartEventAudioException>, "K6079_AudioExceptionDetection"),
        hidden(132, create<smartplan>),
        hidden(135, create<peopleflowcounting>, "K8622_PeopleFlowCounting"),
        hidden(136, create<CrowdDensityMonitoring>, "K8623_CrowdDensityMonitoring"),
        hidden(170, create<smartEventPassLine>),
        hidden(171, create<SmartEventSceneChange>, "K6076_SceneChangeDetection"),
        hidden(172, create<SmartPassLineReport>),
        hidden(174, create<smartEventFaceDetect>, "K6072_FaceRecognition"),
        hidden(175, create<FaceDetectAdvance>),
        hidden(181, create<faceosd>),
        hidden(195, create<heatmapsetting>, "K8569_Heatmap"),
        hidden(196, create<heatmapapply>),
        hidden(HostedMotionPage, createHostedMotion, "K8662_SmartMotionDetection"),
    };
}

}

const std::vector<PageRow>& pageTable()
{
    static const std::vector<PageRow> table = makeTable();
    return table;
}

const PageRow* pageRow(int id)
{
    return findBy(pageTable(), &PageRow::id, id);
}

CommonWidget* createPage(int id, QWidget* parent)
{
    const PageRow* row = pageRow(id);
    CommonWidget* page = row && row->create ? row->create(parent) : nullptr;
    if (page)
        page->createPage = createPage;
    return page;
}
