/*
 * Simulates face databases: their entries, the pictures in them, the search and the job that
 * models pictures. A single FaceStore holds it all, and the handlers share it and pass their calls
 * to run, which locks it and chooses the method. Faces and personal details are computed from the
 * picture number, so only added pictures need stored bytes. Modeling has no thread of its own and
 * moves on when its status is asked for.
 */
#include "simulator/contents.h"

#include "platform/config/face.h"
#include "platform/face/search.h"

#include <cmath>

namespace {

constexpr int NoFaceFound = -3;
constexpr int NoSuchEntry = -4;
constexpr int NoRoom = -5;

// A face of simple shapes, as an image file that needs no library. The number says who it is.
QByteArray drawFace(quint32 number)
{
    constexpr int width = 90;
    constexpr int height = 120;
    using Color = std::array<int, 3>;
    static constexpr Color backgrounds[] = {{176, 190, 197}, {200, 214, 229}, {214, 204, 184}, {190, 205, 186}};
    static constexpr Color skins[] = {{244, 208, 177}, {224, 172, 125}, {190, 130, 90}, {120, 80, 56}, {236, 188, 160}};
    static constexpr Color hairs[] = {{40, 30, 26}, {92, 58, 34}, {170, 120, 60}, {120, 120, 124}};
    static constexpr Color shirts[] = {{52, 88, 132}, {130, 52, 60}, {60, 110, 80}, {70, 70, 84}, {190, 150, 70}};
    // True within an ellipse given by its centre and its two radii.
    const auto inside = [](double x, double y, double cx, double cy, double rx, double ry) {
        return std::pow((x - cx) / rx, 2) + std::pow((y - cy) / ry, 2) <= 1;
    };
    // The number chooses colours and proportions by remainders. Number 17 gets the third
    // background and skin, the first shirt and hair, a face radius of 20 + 5 = 25 and a mouth of
    // 1.5 + 1 = 2.5. The pattern repeats after 840 numbers.
    const double faceWidth = 20 + number % 6;
    const double mouth = 1.5 + number % 4;
    // A binary PPM: this header, then three bytes per pixel from the top left, here 14 + 90 * 120
    // * 3 = 32414 bytes.
    QByteArray image = QString("P6 %1 %2 255\n").arg(width).arg(height).toLatin1();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Later shapes paint over earlier ones, so the order matters: shirt, hair, skin, eyes,
            // mouth. Were the hair drawn after the skin, it would hide the face.
            Color color = backgrounds[number / 7 % 4];
            if (inside(x, y, 45, 122, 40, 32))
                color = shirts[number / 3 % 5];
            // Even numbers have hair only above row 55, odd ones all the way down.
            if (inside(x, y, 45, 50, faceWidth + 5, 36) && (y < 55 || number % 2))
                color = hairs[number / 2 % 4];
            if (inside(x, y, 45, 57, faceWidth, 30))
                color = skins[number % 5];
            if (inside(x, y, 36, 53, 3, 2) || inside(x, y, 54, 53, 3, 2))
                color = {30, 30, 40};
            if (inside(x, y, 45, 73, 8, mouth))
                color = {170, 70, 70};
            for (const int channel : color)
                image.append(char(channel));
        }
    }
    return image;
}

FacePictureInfo person(quint32 number)
{
    static const char* const first[] = {"Anna", "Ben", "Clara", "David", "Elif", "Felix", "Grace", "Hugo", "Ines",
                                        "Jonas", "Kira", "Liam"};
    static const char* const last[] = {"Okafor", "Meyer", "Santos", "Novak", "Yilmaz", "Larsen", "Haddad", "Costa",
                                       "Weber", "Ito", "Moreau"};
    static const char* const cities[] = {"Bremen", "Porto", "Lund", "Brno", "Izmir"};
    FacePictureInfo person;
    person.pictureId = number;
    // As 12 and 11 have no common divisor, names repeat only after 132 numbers: picture 133 is
    // called the same as picture 1.
    person.name = QString("%1 %2").arg(first[number % 12], last[number % 11]);
    person.sex = number % 2 ? FacePictureInfo::Male : FacePictureInfo::Female;
    // Every ninth person has no birthday and every fifth no certificate, which gives the search
    // cases with missing details.
    if (number % 9 != 0)
        person.birthday = QDate(1955, 1, 1).addDays(int(number * 571 % 17000));
    person.city = cities[number % 5];
    person.certificateType = int(number % 5);
    if (person.certificateType)
        person.certificateNumber = QString("C%1").arg(number * 7919 % 1000000, 6, 10, QChar('0'));
    person.contact = QString("555-%1").arg(number, 4, 10, QChar('0'));
    // The test for 17 comes first, so number 187, a multiple of both, counts as failed. model uses
    // the same rule, so modeling a picture again does not change a failure.
    person.modelingState = number % 17 == 0 ? FacePictureInfo::ModelingFailed
        : number % 11 == 0                  ? FacePictureInfo::NotModeled
                                            : FacePictureInfo::Modeled;
    return person;
}

// What a device keeps, and the one job that it can run.
class FaceStore {
public:
    // The databases get the ids 0, 1 and 2, and the pictures are numbered through from 1: 1 to 64,
    // 65 to 244 and 245 to 253. No lock is needed, as nobody else can know the store yet.
    FaceStore()
    {
        const std::pair<const char*, int> databases[] = {{"Staff", 64}, {"Visitors", 180}, {"Banned", 9}};
        for (const auto& [name, count] : databases) {
            FaceDatabaseEntry entry;
            entry.name = name;
            entry.threshold = 80;
            add(entry);
            for (int i = 0; i < count; ++i) {
                ++lastPicture_;
                // add appends, so the last entry is the one just made, with the id it was given.
                pictures_[lastPicture_] = {databases_.entries.back().id, person(lastPicture_), {}};
            }
        }
    }

    int add(FaceDatabaseEntry entry)
    {
        if (databases_.entries.size() >= FaceDatabaseList::Most)
            return NoRoom;
        // Takes the lowest free id, whatever the caller sent. With 0 and 2 in use the new entry
        // gets 1 but still stands last, so the list need not be in the order of ids.
        for (entry.id = 0; findBy(databases_.entries, &FaceDatabaseEntry::id, entry.id);)
            ++entry.id;
        databases_.entries.push_back(entry);
        return DeviceResult::Ok;
    }

    int run(const CgiCall& call, const IJTConfig* in, IJTConfig* out)
    {
        // Held for the whole call. The methods below rely on it and must not lock again, because a
        // std::mutex cannot be taken twice by the same thread.
        const std::lock_guard<std::mutex> lock(mutex_);
        // The key means a database when one is deleted or modeled or a picture is added, and a
        // picture when one is fetched or deleted.
        const quint32 key = quint32(call.key);
        switch (call.item) {
        case CgiItem::FaceDatabaseSearch: dynamic_cast<FaceDatabaseList&>(*out) = databases_; return DeviceResult::Ok;
        case CgiItem::FaceDatabaseAdd: return add(dynamic_cast<const FaceDatabaseEntry&>(*in));
        case CgiItem::FaceDatabaseModify: return modify(dynamic_cast<const FaceDatabaseEntry&>(*in));
        case CgiItem::FaceDatabaseDelete: return remove(key);
        case CgiItem::FaceDatabaseVersionCheck:
            dynamic_cast<FaceVersionCheck&>(*out).answer = 1;
            return DeviceResult::Ok;
        case CgiItem::FaceDatabaseModelingEx: return DeviceResult::Ok;
        case CgiItem::FaceDatabasePictureListSearch:
            dynamic_cast<FacePictureList&>(*out).pictures = find(dynamic_cast<const FacePictureCondition&>(*in));
            return DeviceResult::Ok;
        case CgiItem::FaceDatabaseGetPicture: return fetch(key, dynamic_cast<FacePictureData&>(*out));
        case CgiItem::FacePictureAdd: return addPicture(key, dynamic_cast<const FacePictureData&>(*in));
        case CgiItem::FacePictureModify: return modifyPicture(dynamic_cast<const FacePictureInfo&>(*in));
        case CgiItem::FacePictureDelete: return pictures_.erase(key) ? DeviceResult::Ok : NoSuchEntry;
        case CgiItem::FaceDatabaseModeling: return startModeling(key, dynamic_cast<const FaceModelingRequest&>(*in));
        case CgiItem::FaceDatabaseModelingStatus:
            // Moves the job on before reporting, so the answer already includes the pictures done
            // by this call.
            model();
            dynamic_cast<FaceModelingStatus&>(*out) = status_;
            return DeviceResult::Ok;
        // Drops what is waiting but keeps the counts. The next status says done, with fewer
        // successes and failures than the total if the job was cut short.
        case CgiItem::FaceDatabaseModelingStop: waiting_.clear(); return DeviceResult::Ok;
        default: return DeviceResult::NotSupported;
        }
    }

private:
    struct Picture {
        quint32 databaseId;
        FacePictureInfo info;
        QByteArray bytes; // none for a face that is drawn
    };

    int modify(const FaceDatabaseEntry& changed)
    {
        FaceDatabaseEntry* entry = findBy(databases_.entries, &FaceDatabaseEntry::id, changed.id);
        if (!entry)
            return NoSuchEntry;
        *entry = changed;
        return DeviceResult::Ok;
    }

    int remove(quint32 id)
    {
        FaceDatabaseEntry* entry = findBy(databases_.entries, &FaceDatabaseEntry::id, id);
        if (!entry)
            return NoSuchEntry;
        // Turns the pointer into an iterator by its distance from the start; it must not be used
        // after the erase.
        databases_.entries.erase(databases_.entries.begin() + (entry - databases_.entries.data()));
        // The pictures have to go too: the id is free for the next database, which would otherwise
        // inherit them.
        for (auto picture = pictures_.begin(); picture != pictures_.end();)
            picture = picture->second.databaseId == id ? pictures_.erase(picture) : std::next(picture);
        return DeviceResult::Ok;
    }

    std::vector<FacePictureInfo> find(const FacePictureCondition& wanted) const
    {
        const auto suits = [](const QString& text, const QString& part) {
            return text.contains(part, Qt::CaseInsensitive);
        };
        // By state: not modeled, modeled, failed.
        static constexpr int stateConditions[] = {2, 1, 3};
        std::vector<FacePictureInfo> found;
        for (const auto& [id, picture] : pictures_) {
            const FacePictureInfo& info = picture.info;
            const int state = stateConditions[std::min(info.modelingState, 2)];
            // A condition left empty, zero or invalid lets everything through; the others must all
            // hold. A missing birthday sorts before any valid date, so the lower limit excludes it
            // by itself, but the upper one has to check for it. Matches come in the order of
            // picture numbers, as the map is sorted.
            if (testBit(wanted.databaseMask, int(picture.databaseId % 32)) && suits(info.name, wanted.name)
                && suits(info.contact, wanted.contact) && suits(info.province, wanted.province)
                && suits(info.city, wanted.city) && suits(info.certificateNumber, wanted.certificateNumber)
                && (!wanted.sex || wanted.sex == info.sex)
                && (!wanted.certificateType || wanted.certificateType == info.certificateType)
                && (!wanted.modelingState || wanted.modelingState == state)
                && (!wanted.birthdayFrom.isValid() || info.birthday >= wanted.birthdayFrom)
                && (!wanted.birthdayTo.isValid() || (info.birthday.isValid() && info.birthday <= wanted.birthdayTo)))
                found.push_back(info);
        }
        return found;
    }

    int fetch(quint32 id, FacePictureData& image) const
    {
        const auto found = pictures_.find(id);
        if (found == pictures_.end())
            return NoSuchEntry;
        // A drawn face is made anew for each request and not stored; since only the number
        // matters, it comes out the same. The details of the person are not filled in here.
        image.bytes = found->second.bytes.isEmpty() ? drawFace(id) : found->second.bytes;
        return DeviceResult::Ok;
    }

    int addPicture(quint32 databaseId, const FacePictureData& picture)
    {
        // The first bytes of JPEG, PNG, BMP and binary PPM files. Nothing beyond them is looked
        // at, and a face from drawFace passes as well.
        static const QByteArray imageStarts[] = {"\xff\xd8\xff", "\x89PNG", "BM", "P6"};
        const bool isImage = std::any_of(std::begin(imageStarts), std::end(imageStarts),
                                         [&](const QByteArray& start) { return picture.bytes.startsWith(start); });
        // The database is checked first, so a wrong id is reported even if the bytes are no image
        // either.
        if (!findBy(databases_.entries, &FaceDatabaseEntry::id, databaseId))
            return NoSuchEntry;
        if (!isImage)
            return NoFaceFound;
        Picture added{databaseId, picture.info, picture.bytes};
        // The number and state that the caller sent are replaced. Numbers only go up, so that of a
        // deleted picture is not given out again.
        added.info.pictureId = ++lastPicture_;
        added.info.modelingState = FacePictureInfo::NotModeled;
        pictures_[lastPicture_] = added;
        return DeviceResult::Ok;
    }

    int modifyPicture(const FacePictureInfo& changed)
    {
        const auto found = pictures_.find(changed.pictureId);
        if (found == pictures_.end())
            return NoSuchEntry;
        // The state belongs to the store, so it is saved across the overwriting. The image bytes
        // are not touched.
        const int state = found->second.info.modelingState;
        found->second.info = changed;
        found->second.info.modelingState = state;
        return DeviceResult::Ok;
    }

    int startModeling(quint32 databaseId, const FaceModelingRequest& request)
    {
        // Replaces a job that is still running. Listed pictures are taken as they are, even from
        // another database; an empty list means the whole database, including pictures already
        // modeled.
        waiting_ = request.pictureIds;
        for (const auto& [id, picture] : pictures_) {
            if (request.pictureIds.empty() && picture.databaseId == databaseId)
                waiting_.push_back(id);
        }
        status_ = {};
        status_.total = int(waiting_.size());
        return DeviceResult::Ok;
    }

    // A few pictures each time that somebody asks how far it is.
    void model()
    {
        // Takes up to five from the end of the list. The first database's 64 pictures need 13
        // status calls, and 17, 34 and 51 fail, so 61 succeed. A picture deleted in the meantime
        // counts as failed, which keeps the sum equal to the total.
        for (int i = 0; i < 5 && !waiting_.empty(); ++i) {
            const auto found = pictures_.find(waiting_.back());
            waiting_.pop_back();
            const bool succeeds = found != pictures_.end() && found->first % 17 != 0;
            ++(succeeds ? status_.succeeded : status_.failed);
            if (found != pictures_.end())
                found->second.info.modelingState =
                    succeeds ? FacePictureInfo::Modeled : FacePictureInfo::ModelingFailed;
        }
        status_.done = waiting_.empty();
    }

    std::mutex mutex_;
    FaceDatabaseList databases_;
    // Keyed by the number that is also in the picture's info; modifyPicture finds its entry by it.
    std::map<quint32, Picture> pictures_;
    quint32 lastPicture_ = 0;
    std::vector<quint32> waiting_; // to be modeled
    FaceModelingStatus status_;
};

}

void putFaceDatabases(SimulatedDevice& device, bool)
{
    const auto faces = std::make_shared<FaceStore>();
    // Registers the whole span of enum values between the two items; those that run has no case
    // for are answered with NotSupported. Each handler holds the shared pointer, so the store
    // lives as long as they do.
    for (int item = CgiItem::FaceDatabaseSearch; item <= CgiItem::FaceDatabaseModelingStop; ++item)
        device.handle(CgiItem(item), [faces](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
            return faces->run(*call.cgi, in, out);
        });
    device.handle(CgiItem::PreviewSnapshot, [](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
        auto& snapshot = dynamic_cast<FaceSnapshotResult&>(*out);
        // Does not use the store. As drawn faces repeat after 840 numbers, key 0 gives number
        // 1000, which looks like picture 160.
        snapshot.picture = drawFace(quint32(1000 + call.cgi->key));
        snapshot.extraData = "features";
        snapshot.extraValue1 = 90;
        snapshot.extraValue2 = 120;
        return DeviceResult::Ok;
    });
}
