#pragma once

#include <QTableWidget>

#include <optional>

// A column of names. The one that the user has chosen, by mouse or by keyboard, has buttons to edit and delete it; Tab
// leads from the names to them.
class NamedRows : public QTableWidget {
    Q_OBJECT

public:
    struct Row {
        int id;
        QString name;
        bool isOurs = true; // to edit and delete
    };

    explicit NamedRows(QWidget* parent = nullptr);

    void makeRoom(int rows);
    // In place of those before, without a signal.
    void showRows(const std::vector<Row>& rows, std::optional<int> chosen = {});
    std::optional<int> chosen() const;

Q_SIGNALS:
    void chosenChanged();
    void editClicked(int id);
    void deleteClicked(int id);

private:
    void showChosen();

    std::vector<Row> rows_;
};
