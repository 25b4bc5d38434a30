#pragma once

#include "page/bindings.h"
#include "platform/face/search.h"
#include "platform/kit/dialogs.h"
#include "ui_picturestorage.h"

#include <optional>

// Lets the user say whom a face picture shows.
class PictureStorage : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    // The title is a key.
    PictureStorage(const QString& title, const FacePictureInfo& person, QWidget* parent);

    // The picture is given, and the user chooses no file.
    void setPicture(const QByteArray& image);
    // The user also chooses where the picture goes.
    void setDatabases(const FaceDatabaseList& databases);

    const FacePictureInfo& person() const { return person_; }
    QString picturePath() const { return path_; }
    std::optional<quint32> databaseId() const;

protected:
    void OnConfirm() override;

private:
    void chooseFile();
    void showPicture(const QByteArray& image);

    Ui::PictureStorage ui_;
    Bindings<FacePictureInfo> fields_;
    FacePictureInfo person_;
    QDate shownBirthday_;
    QString path_;
};
