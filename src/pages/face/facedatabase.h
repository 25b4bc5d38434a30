#pragma once

#include "page/commonwidget.h"
#include "ui_facedatabase.h"

// The device's databases of faces, and the pictures in them.
class FaceDatabase : public CommonWidget {
    Q_OBJECT

public:
    explicit FaceDatabase(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void databasesChanged();
    void updateButtons();
    void askToRemodel();

    void showConditions(bool all);
    void resetConditions();
    FacePictureCondition condition() const;
    void searchChosen();
    void search(quint32 databaseId);

    void addPicture();
    void modifyPicture();
    void deletePictures();
    void exportPictures();
    void importPictures();
    void modelPictures();
    void modelDatabase();
    void model(const QString& title, quint32 databaseId, const FaceModelingRequest& request);

    Ui::FaceDatabase ui_;
    const std::shared_ptr<FaceSearch> faces_ = std::make_shared<FaceSearch>();
    // For what goes on beside the user interface, which would have to wait for it on the same connection. A search
    // opens it.
    const std::shared_ptr<FaceSearch> beside_ = std::make_shared<FaceSearch>();
};
