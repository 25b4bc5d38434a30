#include "texttable/trtext.h"

#include <QFile>

// A resource that sits in a library is registered only when something names it.
static void loadKeys()
{
    Q_INIT_RESOURCE(texttable);
}

TRTEXT* TRTEXT::instance()
{
    // Never deleted: texts may be asked for until the very end.
    static TRTEXT* const table = new TRTEXT;
    return table;
}

void TRTEXT::initTable()
{
    loadKeys();
    QFile file(":/texttable/keys.txt");
    if (!file.open(QFile::ReadOnly))
        return;
    // Blanks at the end of a line are part of its key.
    for (const QByteArray& key : file.readAll().split('\n'))
        keys_.insert(QString::fromUtf8(key));
}

QString TRTEXT::text(const char* key) const
{
    const QString name = QString::fromUtf8(key);
    if (!keys_.contains(name))
        return name;
    // This one key differs from what translators know it by.
    const bool renamed = name == "K3336_BallMachineSelf-test";
    const QString text = tr(renamed ? "K3336_BallMachineSelf" : key);
    return text.isEmpty() ? name : text;
}
