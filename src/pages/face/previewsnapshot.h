#pragma once

#include "page/commonwidget.h"
#include "ui_previewsnapshot.h"

// Takes a face out of the live video and puts it into a face database.
class PreviewSnapshot : public CommonWidget {
    Q_OBJECT

public:
    explicit PreviewSnapshot(QWidget* parent = nullptr);

    // There are no settings.
    void refreshData() override {}

private:
    void takeSnapshot();

    Ui::PreviewSnapshot ui_;
};
