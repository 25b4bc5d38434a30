#include "pages/face/facepictures.h"

FacePictures::FacePictures(quint32 databaseId, std::vector<FacePictureInfo> found)
    : databaseId_(databaseId)
    , found_(std::move(found))
{
    turnTo(1);
}

void FacePictures::turnTo(int page)
{
    page_ = isEmpty() ? 0 : std::clamp(page, 1, pageCount());
}

int FacePictures::rowCount() const
{
    return isEmpty() ? 0 : std::min(PageSize, int(found_.size()) - (page_ - 1) * PageSize);
}

const FacePictureInfo* FacePictures::at(int row) const
{
    return row >= 0 && row < rowCount() ? &found_[std::size_t(number(row) - 1)] : nullptr;
}

QImage FacePictures::image(int row) const
{
    const FacePictureInfo* picture = at(row);
    const auto found = picture ? images_.find(picture->pictureId) : images_.end();
    return found == images_.end() ? QImage() : found->second;
}
