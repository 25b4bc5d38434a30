#include "client/keytranslator.h"

#include <QFile>
#include <QTextStream>

KeyTranslator::KeyTranslator(const QString& file)
{
    QFile source(file);
    if (!source.open(QFile::ReadOnly | QFile::Text))
        return;
    QTextStream lines(&source);
    lines.setCodec("UTF-8");
    while (!lines.atEnd()) {
        const QString line = lines.readLine();
        const int end = line.indexOf(" = ");
        if (end > 0)
            texts_.insert(line.left(end), line.mid(end + 3));
    }
}

QString KeyTranslator::translate(const char*, const char* key, const char*, int) const
{
    return texts_.value(QString::fromUtf8(key));
}
