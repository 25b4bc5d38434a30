#include "pages/admin/logtexts.h"

#include "pages/admin/markers.h"

#include <QObject>

namespace {

// Which values of a record go into the text of its code.
enum Recipe {
    Key,             // none
    Saved,           // none; the text names settings that were changed
    Number,          // its number
    Data,            // its data
    DataMemoByte,    // its data, and the number in the memo
    Memo,            // its memo
    MemoDescription, // its memo and description
    Text,            // its text
    NumberText,      // its number and text
};

struct CodeText {
    quint32 code;
    const char* key;
    Recipe recipe;
};

// In the order of the codes.
const CodeText codeTexts[] = {
    {0x10000, "info_log.logReboot", Key},
    {0x10001, "info_log.logShut", Number},
    {0x10002, "info_log.sysupdatesuccess", Key},
    {0x10003, "info_log.sysupdatefail", Key},
    {0x10004, "info_log.Setsystime", Key},
    {0x20001, "info_log.logConfLoad", Text},
    {0x20002, "info_log.chntype_change", Key},
    {0x20003, "titles.netset", Key},
    {0x20004, "K6299_SystemTime", Key},
    {0x20005, "info_log.ntpupdatetime_success", Key},
    {0x20006, "info_log.ntpupdatetime_fail", Key},
    {0x20007, "K6300_ImportExportConfiguration", Key},
    {0x20050, "info_log.config_default", Key},
    {0x20051, "info_log.general_default", Key},
    {0x20052, "info_log.network_default", Key},
    {0x20053, "info_log.encode_default", Key},
    {0x20054, "info_log.channel_default", Key},
    {0x20055, "info_log.motion_default", Key},
    {0x20056, "info_log.camera_default", Key},
    {0x20057, "info_log.Record_default", Key},
    {0x20058, "info_log.Alarm_default", Key},
    {0x20059, "info_log.Snap_default", Key},
    {0x2005a, "info_log.PTZ_default", Key},
    {0x2005b, "info_log.CROSS_LINE_default", Key},
    {0x2005c, "info_log.AREA_INTRUSION_default", Key},
    {0x2005d, "info_log.Storage_default", Key},
    {0x2005e, "info_log.AREA_IN_default", Key},
    {0x2005f, "info_log.AREA_OUT_default", Key},
    {0x20060, "info_log.AREA_MOVE_default", Key},
    {0x20061, "info_log.AREA_LEFT_default", Key},
    {0x20062, "info_log.AREA_LOSE_default", Key},
    {0x20063, "info_log.AREA_DETECT_default", Key},
    {0x20064, "info_log.IP_default", Key},
    {0x20065, "info_log.AREA_PAIHUAI_default", Key},
    {0x20066, "info_log.AREA_PARK_default", Key},
    {0x20067, "info_log.AREA_PERSONGATHER_default", Key},
    {0x28000, "info_log.cfg_comm", Key},
    {0x28002, "info_log.cfg_net", Key},
    {0x28003, "ugm_authdisp.RecordConfig", Saved},
    {0x28005, "ugm_authdisp.PtzConfig", Saved},
    {0x28006, "info_log.cfg_detect", Key},
    {0x28007, "K0050_AlarmIn", Saved},
    {0x28009, "K6063_AlarmOut", Saved},
    {0x2800a, "info_log.cfg_chnname", Key},
    {0x28010, "info_log.cfg_code", Key},
    {0x28012, "info_log.cfg_AutoMaintain", Saved},
    {0x28013, "info_log.cfg_ntp", Key},
    {0x28015, "info_log.cfg_upnp", Key},
    {0x2801d, "K6529_ColorSetting", Saved},
    {0x28030, "info_log.cfg_image", Key},
    {0x28031, "info_log.camera_exp", Saved},
    {0x28032, "K6319_Gain", Saved},
    {0x28033, "info_log.camera_anf", Saved},
    {0x28034, "K6413_WDR", Saved},
    {0x28035, "K0812_PTZAperture", Saved},
    {0x28036, "info_log.camera_wb", Saved},
    {0x28037, "info_log.camera_icr", Saved},
    {0x28038, "K6412_Image", Saved},
    {0x28039, "info_log.camera_nr", Saved},
    {0x2803b, "K6483_Defog", Saved},
    {0x2803c, "info_log.cfg_roi", Key},
    {0x2803d, "ugm_authdisp.DigitalConfig", Saved},
    {0x2803e, "K6182_IPConfilict", Saved},
    {0x2803f, "info_log.camera_ldc", Saved},
    {0x28040, "info_log.camera_camma", Saved},
    {0x28042, "info_log.cfg_net", Key},
    {0x28043, "info_log.cfg_net", Key},
    {0x28046, "info_log.cfg_cloud", Key},
    {0x28048, "K6420_BacklightMode", Saved},
    {0x28049, "K6476_SlowShutter", Saved},
    {0x2804c, "info_log.window_index", Saved},
    {0x2804d, "K6339_Disk", Saved},
    {0x2804e, "K6503_Group", Saved},
    {0x2804f, "K6506_Quota", Saved},
    {0x28050, "info_log.cfg_CSBind", Saved},
    {0x28051, "info_log.cfg_CSAPP", Saved},
    {0x2807e, "K6529_ColorSetting", Saved},
    {0x28088, "K6538_SaveRTSPConfig", Key},
    {0x28089, "info_log.cfg_upnp_tm", Key},
    {0x2808e, "info_log.cfg_NAS", Key},
    {0x2808f, "info_log.cfg_Audio", Key},
    {0x280a1, "titles.intworksheet", Saved},
    {0x280a2, "titles.intworksheet", Saved},
    {0x280a3, "K3565_LineCrossing", Saved},
    {0x280a4, "K3566_AreaIntrusion", Saved},
    {0x280ac, "K6069_RegionEntrance", Saved},
    {0x280ad, "K6070_RegionExiting", Saved},
    {0x280ae, "K6071_FastMoving", Saved},
    {0x280af, "K6067_UnattendedObject", Saved},
    {0x280b0, "K6068_ObjectMissing", Saved},
    {0x280b1, "K6072_FaceRecognition", Saved},
    {0x280b2, "K6073_LoiteringDetection", Saved},
    {0x280b4, "K6075_ParkingDetection", Saved},
    {0x280b5, "K6074_PeopleGatheringDetection", Saved},
    {0x280c9, "info_log.cfg_comm", Key},
    {0x280ca, "info_log.logguiset", Saved},
    {0x280cb, "titles.recworksheet", Saved},
    {0x280ce, "titles.almworksheet", Saved},
    {0x280cf, "titles.mtdworksheet", Saved},
    {0x280d4, "K3561_VideoLost", Saved},
    {0x280d5, "info_log.cfg_blind", Key},
    {0x280d7, "titles.userset", Saved},
    {0x280d8, "titles.groupset", Saved},
    {0x280d9, "K6181_Tour", Saved},
    {0x280db, "info_log.logatmset", Saved},
    {0x280dc, "titles.nohdd", Saved},
    {0x280dd, "titles.hdderror", Saved},
    {0x280de, "K4739_DiskNoSpace", Saved},
    {0x280df, "info_log.net_abort", Saved},
    {0x280e0, "info_log.cfg_OSD", Key},
    {0x280e6, "info_log.cfg_net", Key},
    {0x280e7, "info_log.cfg_net", Key},
    {0x280e8, "info_log.cfg_net", Key},
    {0x280e9, "info_log.cfg_in", Key},
    {0x280ea, "info_log.cfg_net", Key},
    {0x280eb, "info_log.cfg_net", Key},
    {0x280ec, "info_log.cfg_ddns", Key},
    {0x280ed, "info_log.cfg_net", Key},
    {0x280ee, "info_log.cfg_email", Key},
    {0x280ef, "info_log.cfg_net", Key},
    {0x280f0, "K6409_TimePicture", Saved},
    {0x280fd, "K6478_EventTriggeredSnapshot", Saved},
    {0x280fe, "K6479_AlarmSnapshot", Saved},
    {0x30000, "info_log.logFSError", Key},
    {0x30001, "info_log.logHddWrite", Number},
    {0x30002, "info_log.logHddRead", Number},
    {0x30003, "info_log.logHddType", Number},
    {0x30004, "info_log.logHddFormat", Number},
    {0x30005, "K4739_DiskNoSpace", Number},
    {0x30006, "info_log.logHddTypeRW", Number},
    {0x30007, "info_log.logHddTypeRO", Number},
    {0x30008, "info_log.logHddTypeRE", Number},
    {0x30009, "titles.nohdd", Key},
    {0x3000a, "titles.hdderror", Key},
    {0x3000b, "info_log.logHddDelete", Data},
    {0x3000c, "info_log.logHddAdd", Data},
    {0x40000, "info_log.logAlarm", Number},
    {0x40001, "info_log.logNetAlarm", NumberText},
    {0x40002, "info_log.logAlarmEnd", Number},
    {0x40003, "info_log.logLossIn", Number},
    {0x40004, "info_log.logLossEnd", Number},
    {0x40005, "info_log.logMotionIn", Data},
    {0x40006, "info_log.logMotionEnd", Data},
    {0x40007, "LOG_ALM_TUMAR", Key},
    {0x40008, "info_log.net_abort", Key},
    {0x40009, "info_log.net_resume", Key},
    {0x4000a, "LOG_CODER_BREAKDOWN", Key},
    {0x4000b, "LOG_CODER_BREAKDOWN_RESUME", Key},
    {0x4000c, "K6182_IPConfilict", Key},
    {0x4000d, "info_log.logBlindIn", Data},
    {0x4000e, "info_log.logBlindEnd", Data},
    {0x4000f, "info_log.logCrossLineIn", DataMemoByte},
    {0x40010, "info_log.logCrossLineEnd", DataMemoByte},
    {0x40011, "info_log.logAreaIn", DataMemoByte},
    {0x40012, "info_log.logAreaEnd", DataMemoByte},
    {0x40013, "info_log.logSmartAreaInIn", DataMemoByte},
    {0x40014, "info_log.logSmartAreaInEnd", DataMemoByte},
    {0x40015, "info_log.logSmartAreaOutIn", DataMemoByte},
    {0x40016, "info_log.logSmartAreaOutEnd", DataMemoByte},
    {0x40017, "info_log.logSmartAreaMoveIn", DataMemoByte},
    {0x40018, "info_log.logSmartAreaMoveEnd", DataMemoByte},
    {0x40019, "info_log.logSmartAreaLeftIn", DataMemoByte},
    {0x4001a, "info_log.logSmartAreaLeftEnd", DataMemoByte},
    {0x4001b, "info_log.logSmartAreaLoseIn", DataMemoByte},
    {0x4001c, "info_log.logSmartAreaLoseEnd", DataMemoByte},
    {0x4001d, "info_log.logSmartAreaDetectIn", DataMemoByte},
    {0x4001e, "info_log.logSmartAreaDetectEnd", DataMemoByte},
    {0x4001f, "info_log.logSmartAreaWanderDetectIn", DataMemoByte},
    {0x40020, "info_log.logSmartAreaWanderDetectEnd", DataMemoByte},
    {0x40021, "info_log.parkIn", DataMemoByte},
    {0x40022, "info_log.parkEnd", DataMemoByte},
    {0x40023, "info_log.crowIn", DataMemoByte},
    {0x40024, "info_log.crowEnd", DataMemoByte},
    {0x40025, "K6185_BlurredDetectionStart", DataMemoByte},
    {0x40026, "K6186_BlurredDetectionEnd", DataMemoByte},
    {0x40027, "K6187_SceneChangeDetectionStart", DataMemoByte},
    {0x40028, "K6188_SceneChangeDetectionEnd", DataMemoByte},
    {0x40029, "K6189_AudioinputAnomalyStart", DataMemoByte},
    {0x4002a, "K6190_AudioinputAnomalyEnd", DataMemoByte},
    {0x4002b, "K6191_SoundCatastropheSlarmStart", DataMemoByte},
    {0x4002c, "K6192_SoundCatastropheSlarmEnd", DataMemoByte},
    {0x4002d, "K6193_SoundSteepStart", DataMemoByte},
    {0x4002e, "K6194_SoundSteepEnd", DataMemoByte},
    {0x4002f, "K6195_SoundSteepDropAlarmStart", DataMemoByte},
    {0x40030, "K6196_SoundSteepDropAlarmEnd", DataMemoByte},
    {0x40031, "K7048_BodyDetectAlarmStart", DataMemoByte},
    {0x40032, "K7049_BodyDetectAlarmEnd", DataMemoByte},
    {0x40033, "K7050_LPDetectAlarmStart", DataMemoByte},
    {0x40034, "K7051_LPDetectAlarmEnd", DataMemoByte},
    {0x40035, "K7052_LPComparetAlarmStart", DataMemoByte},
    {0x40036, "K7053_LPComparetAlarmEnd", DataMemoByte},
    {0x40037, "K7054_VehicelShapeAlarmStart", DataMemoByte},
    {0x40038, "K7055_VehicelShapeAlarmEnd", DataMemoByte},
    {0x40039, "K8512_SMDHumanStart", DataMemoByte},
    {0x4003a, "K8513_SMDHumanEnd", DataMemoByte},
    {0x4003b, "K8514_SMDVehcStart", DataMemoByte},
    {0x4003c, "K8515_SMDVehcEnd", DataMemoByte},
    {0x4003d, "K8516_PPCrosslineHumanStart", DataMemoByte},
    {0x4003e, "K8517_PPCrosslineHumanEnd", DataMemoByte},
    {0x4003f, "K8518_PPCrosslineVehcStart", DataMemoByte},
    {0x40040, "K8519_PPCrosslineVehcEnd", DataMemoByte},
    {0x40041, "K8520_PPAreaIntrusionHumanStart", DataMemoByte},
    {0x40042, "K8521_PPAreaIntrusionHumanEnd", DataMemoByte},
    {0x40043, "K8522_PPAreaIntrusionVehcStart", DataMemoByte},
    {0x40044, "K8523_PPAreaIntrusionVehcEnd", DataMemoByte},
    {0x40045, "K8524_PPAreaInHumanStart", DataMemoByte},
    {0x40046, "K8525_PPAreaInHumanEnd", DataMemoByte},
    {0x40047, "K8526_PPAreaInVehcStart", DataMemoByte},
    {0x40048, "K7056_FaceCompareAlarmStart", DataMemoByte},
    {0x40049, "K7057_FaceCompareAlarmEnd", DataMemoByte},
    {0x4004a, "K8707_StrangerDetectStart", DataMemoByte},
    {0x4004b, "K8708_StrangerDetectEnd", DataMemoByte},
    {0x4005c, "K8527_PPAreaInVehcEnd", DataMemoByte},
    {0x4005d, "K8528_PPAreaOutHumanStart", DataMemoByte},
    {0x4005e, "K8529_PPAreaOutHumanEnd", DataMemoByte},
    {0x4005f, "K8530_PPAreaOutVehcStart", DataMemoByte},
    {0x40060, "K8531_PPAreaOutVehcEnd", DataMemoByte},
    {0x40061, "K8703_PeopleCountingStart", DataMemoByte},
    {0x40062, "K8704_PeopleCountingEnd", DataMemoByte},
    {0x40063, "K8705_CrowdDensityMoniteringStart", DataMemoByte},
    {0x40064, "K8706_CrowdDensityMoniteringEnd", DataMemoByte},
    {0x50000, "info_log.logAutomaticRecord", Key},
    {0x50001, "K3731_ManualRecord", Key},
    {0x50002, "info_log.logClosedRecord", Key},
    {0x50003, "K8700_AnrVideoStarts", Key},
    {0x50004, "K8701_AnrVideoEnd", Key},
    {0x60000, "info_log.logLogin", MemoDescription},
    {0x60001, "info_log.logLogout", Memo},
    {0x60002, "info_log.logAddUser", Memo},
    {0x60003, "info_log.logDeleteUser", Memo},
    {0x60004, "info_log.logModifyUser", Memo},
    {0x60005, "info_log.logAddGroup", Memo},
    {0x60006, "info_log.logDeleteGroup", Memo},
    {0x60007, "info_log.logModifyGroup", Memo},
    {0x60008, "info_log.logModifyPassword", Memo},
    {0x60009, "info_log.logLockUser", Memo},
    {0x6000a, "info_log.logIllegalAccess", Memo},
    {0x6000b, "K6183_PatrolLogSuccess", Memo},
    {0x6000c, "K6184_PatrolLogFailed", Memo},
    {0x70000, "info_log.logRecSearch", Key},
    {0x70001, "info_log.logRecDownload", Key},
    {0x70002, "info_log.logRecPlayback", Key},
    {0x70003, "info_log.logBackup", Key},
    {0x70004, "info_log.logBackupError", Key},
    {0x70005, "info_log.logPicDownload", Key},
    {0x70006, "info_log.playback_in", Key},
    {0x70007, "info_log.playback_out", Key},
    {0x80000, "info_log.logClear", Key},
    {0x80001, "LOG_SEARCHLOG", Key},
};

QString recordText(const CJTLogInfo& record, const QString& text, Recipe recipe)
{
    const QString number = QString::number(record.number);
    const QString data = QString::number(record.data);
    const QString memo = QString::fromUtf8(record.memo.value_or(QByteArray()));
    switch (recipe) {
    case Key:
        return text;
    case Saved:
        return filled(QObject::tr("info_log.logConfSaveformat"), "%s", text);
    case Number:
        return filled(text, "%d", number);
    case Data:
        return filled(text, "%d", data);
    case DataMemoByte:
        if (!record.memo)
            return filled(text, "%d", data);
        return filled(text, "%d", data) + '/' + QString::number(record.memo->isEmpty() ? 0 : qint8(record.memo->at(0)));
    case Memo:
        return filled(text, "%s", memo);
    case MemoDescription:
        return filled(text, "%s", memo) + (record.description.isEmpty() ? QString() : '-' + record.description);
    case Text:
        return filled(text, "%s", record.text);
    case NumberText:
        return filled(filled(text, "%d", number), "%s", record.text);
    }
    return text;
}

}

QString logRecordText(const CJTLogInfo& record)
{
    const auto end = std::end(codeTexts);
    const auto found = std::lower_bound(std::begin(codeTexts), end, record.type,
                                        [](const CodeText& each, quint32 code) { return each.code < code; });
    if (found == end || found->code != record.type)
        return QObject::tr("info_log.cfg_comm");
    return recordText(record, QObject::tr(found->key), found->recipe);
}
