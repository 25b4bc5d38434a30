#pragma once

#include "page/commonwidget.h"
#include "platform/face/search.h"

class NamedRows;
class QToolButton;

// The device's face databases. The user chooses one, and can add, rename and delete them.
class DatabaseList : public QWidget {
    Q_OBJECT

public:
    explicit DatabaseList(QWidget* parent = nullptr);

    // Before anything else.
    void setUp(CommonWidget* page, std::shared_ptr<FaceSearch> faces);
    // False when the device doesn't name them.
    bool read();

    const std::vector<FaceDatabaseEntry>& databases() const { return databases_.entries; }
    // That the user has chosen, or null.
    const FaceDatabaseEntry* chosen() const;

Q_SIGNALS:
    // Other databases, or another choice.
    void changed();

private:
    void add();
    void rename(int id);
    void remove(int id);
    void inform(const QString& text);
    // Says how a change went, and shows what has come of it.
    void finish(int result);

    CommonWidget* page_ = nullptr;
    std::shared_ptr<FaceSearch> faces_;
    FaceDatabaseList databases_;
    QToolButton* add_;
    NamedRows* table_;
};
