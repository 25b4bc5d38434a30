#pragma once

#include "platform/kit/dialogs.h"
#include "ui_pictureimport.h"

// Lets the user choose the picture files to import.
class pictureimport : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    explicit pictureimport(QWidget* parent);

    const QStringList& files() const { return files_; }

private:
    void browse();

    Ui::pictureimport ui_;
    QStringList files_;
};
