#include "client/keytranslator.h"

#include <QDir>
#include <QTextStream>

KeyTranslator::KeyTranslator(const QString& folder)
{
    const QFileInfoList files = QDir(folder).entryInfoList({"*.txt"}, QDir::Files);
    for (const QFileInfo& file : files) {
        QFile source(file.filePath());
        if (!source.open(QFile::ReadOnly | QFile::Text))
            continue;
        QTextStream lines(&source);
        lines.setCodec("UTF-8");
        while (!lines.atEnd()) {
            const QString line = lines.readLine();
            const int end = line.indexOf(" = ");
            if (end > 0)
                texts_.insert(line.left(end), line.mid(end + 3).replace("\\s", " "));
        }
    }
}

QString KeyTranslator::translate(const char* context, const char* key, const char*, int) const
{
    const QString name = QString::fromUtf8(key);
    return texts_.value(QString::fromUtf8(context) + "::" + name, texts_.value(name));
}
