#pragma once

#include <QMap>
#include <QObject>

// Display texts by older text keys, among them the names of user rights. The client's translators
// supply the texts; the table takes them when it is first used, and keeps them. For the thread of
// the user interface only.
class TRTEXT : public QObject {
    Q_OBJECT

public:
    static TRTEXT* instance();

    // The key itself when it has no text.
    QString text(const char* key) const;

private:
    TRTEXT() { initTable(); }
    void initTable();

    QMap<QString, QString> texts_;
};
