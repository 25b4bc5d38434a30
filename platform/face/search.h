#pragma once

#include "platform/cgi/session.h"

#include <QByteArray>
#include <QDate>

#include <mutex>

inline namespace brindle {

struct FaceDatabaseEntry : ConfigRecord<FaceDatabaseEntry> {
    static constexpr int NameBytes = 31;

    quint32 id = 0;
    QString name;
    int threshold = 0;
};

struct FaceDatabaseList : ConfigRecord<FaceDatabaseList> {
    static constexpr int Most = 4;

    std::vector<FaceDatabaseEntry> entries;
};

// A face picture and whom it shows.
struct FacePictureInfo : ConfigRecord<FacePictureInfo> {
    static constexpr int NameBytes = 63;
    static constexpr int TextBytes = 31;
    enum Sex { SexNotGiven, Male, Female };
    enum Modeling { NotModeled, Modeled, ModelingFailed };

    quint32 pictureId = 0;
    QString name;
    int sex = SexNotGiven;
    QDate birthday; // invalid when not given
    QString province;
    QString city;
    int certificateType = 0; // 0 none, 1 officer card, 2 identity card, 3 passport, 4 other
    QString certificateNumber;
    QString contact;
    int modelingState = NotModeled; // from ModelingFailed on, the reasons are the device's own
    // Of a live snapshot, for the device alone.
    QByteArray extraData;
    int extraValue1 = 0;
    int extraValue2 = 0;
};

// What is empty or 0 restricts nothing.
struct FacePictureCondition : ConfigRecord<FacePictureCondition> {
    quint32 databaseMask = 0; // bit n for the database n modulo 32
    QString name;
    int sex = 0;
    QString contact;
    QString province;
    QString city;
    int certificateType = 0;
    QString certificateNumber;
    QDate birthdayFrom;
    QDate birthdayTo;
    int modelingState = 0; // 1 modeled, 2 not modeled, 3 failed
};

struct FacePictureList : ConfigRecord<FacePictureList> {
    std::vector<FacePictureInfo> pictures;
};

// An image file, and with an order to add it whom it shows.
struct FacePictureData : ConfigRecord<FacePictureData> {
    QByteArray bytes;
    FacePictureInfo info;
};

struct FaceVersionCheck : ConfigRecord<FaceVersionCheck> {
    quint32 answer = 0; // 0: the databases should be modeled again
};

struct FaceRemodelRequest : ConfigRecord<FaceRemodelRequest> {
    std::vector<quint32> databaseIds;
};

struct FaceModelingRequest : ConfigRecord<FaceModelingRequest> {
    std::vector<quint32> pictureIds; // none for the whole database
};

struct FaceModelingStatus : ConfigRecord<FaceModelingStatus> {
    int total = 0;
    int succeeded = 0;
    int failed = 0;
    bool done = false;
};

// A connection to the device's face databases, for any thread: its calls never overlap. Each returns
// the device's result, and fails while the connection isn't open. It ends with its login, as a CgiSession does.
class FaceSearch {
public:
    int ensureOpen(const char (&connection)[512]);

    int DatabaseSearch(FaceDatabaseList& found);
    int DatabaseAdd(const FaceDatabaseEntry& database);
    int DatabaseModify(const FaceDatabaseEntry& database);
    int DatabaseDelete(quint32 id);
    int DatabaseVersionCheck(FaceVersionCheck& check);
    int DatabaseModelingEx(const FaceRemodelRequest& request);

    int DatabasePictureListSearch(const FacePictureCondition& condition, FacePictureList& found);
    int DatabaseGetPicture(quint32 pictureId, QByteArray& image);
    int FacePictureAdd(quint32 databaseId, const FacePictureData& picture);
    int FacePictureModify(quint32 databaseId, const FacePictureInfo& info);
    int FacePictureDelete(quint32 pictureId);

    int DatabaseModeling(quint32 databaseId, const FaceModelingRequest& request);
    int DatabaseModelingStatus(FaceModelingStatus& status);
    int DatabaseModelingStop();

private:
    int run(CgiItem item, int key = -1, const IJTConfig* in = nullptr, IJTConfig* out = nullptr);

    std::mutex mutex_;
    CgiSession session_{SessionKind::Face};
};

}
