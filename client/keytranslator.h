#pragma once

#include <QHash>
#include <QTranslator>

// Texts by key from the plain files in a folder, with lines of "key = text". A line of
// "Class::key = text" is for one page or dialog alone. A \s stands for a blank at the start or
// end of a text.
class KeyTranslator : public QTranslator {
public:
    explicit KeyTranslator(const QString& folder);

    QString translate(const char* context, const char* key, const char*, int) const override;
    bool isEmpty() const override { return texts_.isEmpty(); }
    bool contains(const QString& key) const { return texts_.contains(key); }

private:
    QHash<QString, QString> texts_;
};
