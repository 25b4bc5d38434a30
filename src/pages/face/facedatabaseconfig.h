#pragma once

#include "platform/face/search.h"
#include "platform/kit/dialogs.h"

class LineEditByLimit;

// Lets the user name a face database.
class FaceDatabaseConfig : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    // The title is a key.
    FaceDatabaseConfig(const QString& title, const FaceDatabaseEntry& database, QWidget* parent);

    const FaceDatabaseEntry& database() const { return database_; }

protected:
    void OnConfirm() override;

private:
    FaceDatabaseEntry database_;
    LineEditByLimit* name_;
};
