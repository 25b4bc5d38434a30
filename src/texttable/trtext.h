#pragma once

#include <QObject>
#include <QSet>

// Display texts by older text keys, among them the names of user rights. The client's translators
// supply the texts.
class TRTEXT : public QObject {
    Q_OBJECT

public:
    static TRTEXT* instance();

    // The key itself when it has no text.
    QString text(const char* key) const;

private:
    TRTEXT() { initTable(); }
    void initTable();

    QSet<QString> keys_;
};
