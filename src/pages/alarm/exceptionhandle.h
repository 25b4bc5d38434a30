#pragma once

#include "pages/alarm/alarmpage.h"
#include "ui_exceptionhandle.h"

// What the device does about faults of its own.
class exceptionHandle : public AlarmPage {
    Q_OBJECT

public:
    explicit exceptionHandle(QWidget* parent = nullptr);

protected:
    Linkage linkage() const override;
    void fill() override;

private:
    Ui::ExceptionHandle ui_;
};
