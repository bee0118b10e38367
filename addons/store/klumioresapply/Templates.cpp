// Applies resources of the store: copies a template to the user's templates. This file is the source of both
// add-ons.

#include "apps/store/KLumioResApply.h"
#include "platform/PathInside.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"

#include <QDir>
#include <QFileInfo>
#include <QVariantMap>

namespace {

enum Error : int { NoError = 0, UnknownType = 1, CantRead = 2, CantWrite = 3, BadName = 4 };

QString templateFolder()
{
    return krt::dirs::diviveData() + "/templates";
}

QByteArray contentOf(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// Returns the path for the template. Doesn't replace another template with the same name, because it can be
// the user's own.
QString placeFor(const QString& name, const QByteArray& content)
{
    const QFileInfo wanted(templateFolder() + '/' + name);
    QString path = wanted.filePath();
    for (int number = 1; QFileInfo::exists(path) && contentOf(path) != content; ++number)
        path = QString("%1/%2(%3).%4")
                   .arg(wanted.path(), wanted.completeBaseName(), QString::number(number), wanted.suffix());
    return path;
}

} // namespace

extern "C" {

Q_DECL_EXPORT bool QueryMethod(const QString& method, QStringList& list, bool& flag)
{
    flag = method == "template";
    if (flag)
        list = QStringList{"id", "name", "resourcePath"};
    return flag;
}

Q_DECL_EXPORT int LumioresApply(const QVariantMap& common, const QVariantMap& parameters, QVariantMap& result)
{
    if (common.value("type") != "template")
        return UnknownType;
    const QString source = parameters.value("resourcePath").toString();
    const QString name = parameters.value("name", QFileInfo(source).fileName()).toString();
    if (!platform::isPlainFileName(name))
        return BadName;
    QFile file(source);
    if (!file.open(QFile::ReadOnly))
        return CantRead;
    const QByteArray content = file.readAll();
    if (file.error() != QFile::NoError)
        return CantRead;
    const QString path = placeFor(name, content);
    if (!platform::writeWholeFile(path, content))
        return CantWrite;
    result["path"] = path;
    return NoError;
}
}
