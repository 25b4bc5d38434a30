#pragma once

#include "platform/face/search.h"

#include <QImage>

#include <map>

// What a search in a face database has found, a page at a time.
class FacePictures {
public:
    static constexpr int PageSize = 50;

    FacePictures() = default;
    FacePictures(quint32 databaseId, std::vector<FacePictureInfo> found);

    quint32 databaseId() const { return databaseId_; }
    const std::vector<FacePictureInfo>& all() const { return found_; }
    bool isEmpty() const { return found_.empty(); }

    // From 1; 0 while there is none.
    int page() const { return page_; }
    int pageCount() const { return (int(found_.size()) + PageSize - 1) / PageSize; }
    // The nearest page that there is.
    void turnTo(int page);

    // Rows are those of the page.
    int rowCount() const;
    int number(int row) const { return (page_ - 1) * PageSize + row + 1; } // in all that was found, from 1
    const FacePictureInfo* at(int row) const;

    // Small pictures that have been fetched; null for others.
    QImage image(int row) const;
    void keepImage(quint32 pictureId, const QImage& image) { images_[pictureId] = image; }

private:
    quint32 databaseId_ = 0;
    std::vector<FacePictureInfo> found_;
    std::map<quint32, QImage> images_;
    int page_ = 0;
};
