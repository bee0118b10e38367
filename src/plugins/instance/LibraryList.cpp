#include "plugins/instance/LibraryList.h"

#include "platform/IniFormat.h"
#include "plugins/instance/KSignature.h"

#include <QFile>
#include <QFileInfo>

bool isInLibraryList(const QString& libraryPath)
{
    const QFileInfo library(libraryPath);
    QFile file(library.path() + "/md5.ini");
    const QByteArray list = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    if (!KSignature::verify(list, KSignature::fileKey(), KSignature::FileLength))
        return false;
    QString listed;
    platform::parseIni(list.chopped(KSignature::FileLength), file.fileName(), "kpluginmgr",
                       [&](const QString& group, const QString& key, const QVariant& value) {
                           if (group == "General" && key == library.fileName())
                               listed = value.toString();
                       });
    // A missing library has an empty digest, like one that isn't listed.
    return !listed.isEmpty() && listed.compare(KSignature::getFileMd5(libraryPath), Qt::CaseInsensitive) == 0;
}
