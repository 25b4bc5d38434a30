#pragma once

#include "platform/config/face.h"
#include "platform/kit/dialogs.h"
#include "ui_choosedatabase.h"

// Lets the user choose the databases that faces are compared with.
class choosedatabase : public CustomFrame {
    Q_OBJECT

public:
    choosedatabase(const std::vector<FaceCompareDatabase>& databases, QWidget* parent);

    const std::vector<FaceCompareDatabase>& databases() const { return databases_; }

private:
    void save();

    Ui::choosedatabase ui_;
    std::vector<FaceCompareDatabase> databases_;
};
