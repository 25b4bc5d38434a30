/*
 * Names the requests of the CGI interface: a CgiCall joins a verb, an item and up to two keys. The
 * items have no explicit values, so their numbers follow from their order, and inserting one
 * shifts all that come after it.
 */
#pragma once

#include <QObject>

inline namespace brindle {

namespace Cgi {
Q_NAMESPACE

enum Item {
    SmartReject, SmartExclude, SmartPlan, SmartChoice, CloudAccount, UnbindCloudAccount,
    CoaxAudio, Bandwidth, ImageStitchingConfig,
    IlluminationSchedule, IlluminationDefault, TimingTask, PowerLostMemory,
    NetAlarminPortNum, NetAlarminBaseAll, NetAlarminStatus, NetAlarmin, LightDeter,
    HDDVersionRaid, HDD, RaidCreate, RaidQuickCreate, RaidDelete, HDDSpare, RaidStatus,
    FaceCompare, FaceBaseInterval, FaceDetectionStream, FaceDetectionStreamState, PreviewSnapshot,
    FaceDetectionOverlay,
    BodyDetectBase, BodyDetectAlarm, VehicleDetectBase, VehicleDetectAlarm, LicencePlateBase, LicencePlateAlarm,
    LicencePlateCompareBase, LicencePlateCompareAlarm,
    LicencePlateDatabase, LicencePlateDatabaseAdd, LicencePlateDatabaseModify, LicencePlateDatabaseDelete,
    LicencePlateDatabaseLPSearch, LicencePlateDatabaseLPAdd, LicencePlateDatabaseLPDelete,
    Heatmap, HeatmapSearch, PeopleCountingConfig, PeopleCountingOsd, PeopleCountingSchedule, PeopleCountingLink,
    PeopleCountingEventHandler, GatheringDetectConfig, GatheringDetectSchedule, GatheringDetectLink,
    GatheringDetectEventHandler, Ability,

    // Of sessions with the face database.
    FaceDatabaseSearch, FaceDatabaseAdd, FaceDatabaseModify, FaceDatabaseDelete, FaceDatabaseVersionCheck,
    FaceDatabaseModelingEx, FaceDatabasePictureListSearch, FaceDatabaseGetPicture, FacePictureAdd,
    FacePictureModify, FacePictureDelete, FaceDatabaseModeling, FaceDatabaseModelingStatus,
    FaceDatabaseModelingStop,
};
// Registers the names with Qt's meta-object system, so they can be turned into text at run time.
// Renaming an item changes that text.
Q_ENUM_NS(Item)
}

using CgiItem = Cgi::Item;

enum class CgiVerb { Get, Set, Run };

// verb and item have no defaults and must be given, while the keys may be left out.
struct CgiCall {
    CgiVerb verb;
    CgiItem item;
    // The default is -1 rather than 0, so that 0 remains usable as a key.
    int key = -1;
    int subKey = -1;
};

}
