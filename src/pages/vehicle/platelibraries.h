#pragma once

#include "page/commonwidget.h"
#include "page/emptylist.h"
#include "platform/config/plate.h"
#include "platform/kit/dialogs.h"
#include "ui_platelibraries.h"

#include <optional>

class LineEditByLimit;

// The lists of plates that the device keeps, and the plates of the one chosen. Each change goes to the device at once.
class licenceplatedatabase : public CommonWidget {
    Q_OBJECT

public:
    explicit licenceplatedatabase(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void libraryChosen();
    void addLibrary();
    void renameLibrary(int libraryId);
    void deleteLibrary(int libraryId);

    void search();
    void showPlates(const std::vector<QString>& plates, EmptyList whenNone = EmptyList::NotSearched);
    bool hasChecked() const;
    void enableForChecked(bool hasChecked);
    void addPlate();
    void deletePlates();
    void importPlates();
    void exportPlates(const QStringList& plates);
    QStringList plates(bool onlyChecked) const;

    // The name typed; nothing when the user gives none.
    std::optional<QString> ask(const QString& title, const QString& label, const QString& name = {});
    void warn(const QString& text) { CommonWidget::warn("K4602_LbTitle", text); }
    bool report(int result);
    int send(CgiItem item, const QStringList& plates);

    Ui::licenceplatedatabase ui_;
    std::vector<PlateLibrary> libraries_;
    std::optional<int> chosen_; // as requests name the library
    std::optional<int> shown_;  // whose plates the table has
    int searches_ = 0;          // so far
};

// Asks for the name of a library, or for a plate.
class LPDatabase : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    LPDatabase(const QString& title, const QString& label, const QString& text, QWidget* parent);

    QString text() const;

private:
    LineEditByLimit* edit_;
};
