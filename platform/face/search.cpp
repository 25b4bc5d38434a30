#include "platform/face/search.h"

inline namespace brindle {

int FaceSearch::ensureOpen(const char (&connection)[512])
{
    const std::lock_guard<std::mutex> lock(mutex_);
    return session_.ensureOpen(connection);
}

int FaceSearch::run(CgiItem item, int key, const IJTConfig* in, IJTConfig* out)
{
    const std::lock_guard<std::mutex> lock(mutex_);
    return session_.run(item, key, in, out);
}

int FaceSearch::DatabaseSearch(FaceDatabaseList& found)
{
    const int result = run(CgiItem::FaceDatabaseSearch, -1, nullptr, &found);
    if (found.entries.size() > FaceDatabaseList::Most)
        found.entries.resize(FaceDatabaseList::Most);
    return result;
}

int FaceSearch::DatabaseAdd(const FaceDatabaseEntry& database)
{
    return run(CgiItem::FaceDatabaseAdd, -1, &database);
}

int FaceSearch::DatabaseModify(const FaceDatabaseEntry& database)
{
    return run(CgiItem::FaceDatabaseModify, int(database.id), &database);
}

int FaceSearch::DatabaseDelete(quint32 id)
{
    return run(CgiItem::FaceDatabaseDelete, int(id));
}

int FaceSearch::DatabaseVersionCheck(FaceVersionCheck& check)
{
    return run(CgiItem::FaceDatabaseVersionCheck, -1, nullptr, &check);
}

int FaceSearch::DatabaseModelingEx(const FaceRemodelRequest& request)
{
    return run(CgiItem::FaceDatabaseModelingEx, -1, &request);
}

int FaceSearch::DatabasePictureListSearch(const FacePictureCondition& condition, FacePictureList& found)
{
    return run(CgiItem::FaceDatabasePictureListSearch, -1, &condition, &found);
}

int FaceSearch::DatabaseGetPicture(quint32 pictureId, QByteArray& image)
{
    FacePictureData picture;
    const int result = run(CgiItem::FaceDatabaseGetPicture, int(pictureId), nullptr, &picture);
    image = picture.bytes;
    return result;
}

int FaceSearch::FacePictureAdd(quint32 databaseId, const FacePictureData& picture)
{
    return run(CgiItem::FacePictureAdd, int(databaseId), &picture);
}

int FaceSearch::FacePictureModify(quint32 databaseId, const FacePictureInfo& info)
{
    return run(CgiItem::FacePictureModify, int(databaseId), &info);
}

int FaceSearch::FacePictureDelete(quint32 pictureId)
{
    return run(CgiItem::FacePictureDelete, int(pictureId));
}

int FaceSearch::DatabaseModeling(quint32 databaseId, const FaceModelingRequest& request)
{
    return run(CgiItem::FaceDatabaseModeling, int(databaseId), &request);
}

int FaceSearch::DatabaseModelingStatus(FaceModelingStatus& status)
{
    return run(CgiItem::FaceDatabaseModelingStatus, -1, nullptr, &status);
}

int FaceSearch::DatabaseModelingStop()
{
    return run(CgiItem::FaceDatabaseModelingStop);
}

}
