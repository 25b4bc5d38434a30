#pragma once

#include <QHash>
#include <QTranslator>

// Texts by key from a plain file with lines of "key = text".
class KeyTranslator : public QTranslator {
public:
    explicit KeyTranslator(const QString& file);

    QString translate(const char* context, const char* key, const char*, int) const override;
    bool isEmpty() const override { return texts_.isEmpty(); }
    bool contains(const QString& key) const { return texts_.contains(key); }

private:
    QHash<QString, QString> texts_;
};
