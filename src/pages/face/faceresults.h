#pragma once

#include "page/commonwidget.h"
#include "page/emptylist.h"
#include "pages/face/facepictures.h"
#include "ui_faceresults.h"

class pictureWidget;

// What a search in a face database has found, a page at a time: as a table, or as small pictures. The user ticks those
// that an action is for.
class FaceResults : public QWidget {
    Q_OBJECT

public:
    explicit FaceResults(QWidget* parent = nullptr);

    // Before anything else.
    void setUp(CommonWidget* page, std::shared_ptr<FaceSearch> faces);
    void showResult(const FacePictures& found, EmptyList whenNone);
    void showAsTable(bool on);

    const FacePictures& pictures() const { return pictures_; }
    // That the user has chosen, or null.
    const FacePictureInfo* current() const;
    std::vector<FacePictureInfo> ticked() const;

Q_SIGNALS:
    // Another picture is chosen, or others are ticked.
    void choiceChanged();

private:
    void turnTo(int page);
    void showPage();
    void showTable();
    void showThumbnails();
    void fetchThumbnails(int row);
    pictureWidget* thumbnail(int row) const;

    Ui::FaceResults ui_;
    CommonWidget* page_ = nullptr;
    std::shared_ptr<FaceSearch> faces_;
    FacePictures pictures_;
    bool asTable_ = true;
    int shownPages_ = 0; // tells a page's thumbnails from those of the pages before
};
