#include "pages/face/previewsnapshot.h"

#include "page/channels.h"
#include "page/form.h"
#include "pages/face/picturestorage.h"
#include "platform/config/face.h"

PreviewSnapshot::PreviewSnapshot(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    createVideoPanel(ui_.labelPreview);
    fillChannels(ui_.comboBoxChannel);
    connect(ui_.comboBoxChannel, qOverload<int>(&QComboBox::currentIndexChanged), this,
            [this] { showChannel(ui_.comboBoxChannel->currentData().toInt()); });
    connect(ui_.pushButtonSnapshot, &QPushButton::clicked, this, &PreviewSnapshot::takeSnapshot);
}

void PreviewSnapshot::takeSnapshot()
{
    FaceSnapshotResult snapshot;
    if (cgi().run(CgiItem::PreviewSnapshot, channel, nullptr, &snapshot) != DeviceResult::Ok) {
        inform("K4602_LbTitle", "K7022_FaceSnapshotFail");
        return;
    }
    FaceSearch faces;
    faces.ensureOpen(loginRecord.cgiConnection);
    FaceDatabaseList databases;
    if (faces.DatabaseSearch(databases) != DeviceResult::Ok)
        databases = {};

    FacePictureData picture;
    picture.bytes = snapshot.picture;
    picture.info.sex = FacePictureInfo::Male;
    picture.info.birthday = {2000, 1, 1};
    picture.info.extraData = snapshot.extraData;
    picture.info.extraValue1 = snapshot.extraValue1;
    picture.info.extraValue2 = snapshot.extraValue2;
    PictureStorage dialog("K0007_Add", picture.info, this);
    dialog.setPicture(snapshot.picture);
    dialog.setDatabases(databases);
    if (!run(dialog))
        return;
    if (!dialog.databaseId()) {
        inform("K4602_LbTitle", "K7023_NoFaceDatabase");
        return;
    }
    picture.info = dialog.person();
    const int result = faces.FacePictureAdd(*dialog.databaseId(), picture);
    inform("K4602_LbTitle", result == DeviceResult::Ok ? "K6403_OperationSuccess" : "K6404_OperationFail");
}
