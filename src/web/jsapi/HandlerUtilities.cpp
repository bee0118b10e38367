#include "web/jsapi/HandlerUtilities.h"

#include "core/DataFolders.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "ui/icons/IconPictures.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <json/json.h>

#include <QDir>
#include <QImage>
#include <QImageReader>
#include <QMainWindow>
#include <QPixmap>
#include <QProcessEnvironment>
#include <QStandardPaths>

#include <algorithm>

namespace corvane {

namespace {

QString cacheFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation);
}

// Returns the value of an environment variable. The user's folders have names that pages know.
QString environmentValue(const QString& name)
{
    static const std::pair<const char*, QString (*)()> folders[] = {
        {"APPDATA", appDataDir},
        {"LOCALAPPDATA", localAppDataDir},
        {"USERPROFILE", QDir::homePath},
        {"TEMP", cacheFolder},
        {"TMP", cacheFolder},
    };
    for (const auto& [known, folder] : folders) {
        if (name.compare(QLatin1String(known), Qt::CaseInsensitive) == 0)
            return folder();
    }
    return QProcessEnvironment::systemEnvironment().value(name);
}

// Returns whether a variable is also replaced if it is the whole path.
bool isIniPathReplaceEnabled()
{
    static const bool isEnabled = krt::KCommonSettings().value("isIniPathReplaceEnable", false).toBool();
    return isEnabled;
}

// Replaces an environment variable at the path's start. A variable without a value isn't replaced, because
// the rest of the path would then be relative to the root.
QString withVariable(const QString& path)
{
    const int end = path.lastIndexOf('%');
    if (end <= 0 || path[0] != '%')
        return path;
    const QString rest = path.mid(end + 1);
    if (end == 1)
        return rest.startsWith('/') ? path : rest;
    const QString value = environmentValue(path.mid(1, end - 1));
    return value.isEmpty() || (rest.isEmpty() && !isIniPathReplaceEnabled()) ? path : value + rest;
}

} // namespace

void refuseCall(KxWebViewJSContext& context, const QString& message)
{
    context.m_result["callstatus"] = "error";
    if (!message.isEmpty())
        context.m_result["errormsg"] = message.toStdString();
}

void failCall(KxWebViewJSContext& context, const QString& message)
{
    context.m_result["result"] = "failed";
    context.m_result["errormsg"] = message.toStdString();
}

Json::Value toJsonObject(const QVariantMap& values)
{
    return JsonHelper::convertQJsonToJsonCpp(QJsonObject::fromVariantMap(values));
}

QMap<QString, QString> textsOf(const QVariant& map)
{
    QMap<QString, QString> texts;
    const QVariantMap values = map.toMap();
    for (auto value = values.begin(); value != values.end(); ++value)
        texts.insert(value.key(), value->toString());
    return texts;
}

bool containsAllKeys(const QStringList& keys, const QVariantMap& map)
{
    return std::all_of(keys.begin(), keys.end(), [&](const QString& key) { return map.contains(key); });
}

QString toNativePath(const QString& path)
{
    return QString(path).replace('\\', '/');
}

QString expandPathMacros(const QString& path, const QString& folder)
{
    const QString wanted = toNativePath(path);
    if (QDir::isAbsolutePath(wanted))
        return wanted;
    QString inner = QDir::cleanPath(wanted);
    while (inner.startsWith("../"))
        inner.remove(0, 3);
    inner = withVariable(inner == ".." ? QString() : inner);
    return QDir::isAbsolutePath(inner) ? inner : QDir::cleanPath(folder) + '/' + inner;
}

bool isValidFileName(const QString& path)
{
    if (path.isEmpty())
        return true;
    const QString name = toNativePath(path).section('/', -1);
    return !name.isEmpty() && std::none_of(name.begin(), name.end(), [](QChar character) {
        return QLatin1String(":*?\"<>|").contains(character);
    });
}

QObject* findMainWindow(QObject* object)
{
    for (QObject* each = object; each; each = each->parent()) {
        if (qobject_cast<QMainWindow*>(each))
            return each;
    }
    return object;
}

QString pictureAddress(const QPixmap& picture)
{
    return "data:image/png;base64," + QString::fromLatin1(toPngBase64(picture.toImage()));
}

QByteArray toPngBase64(const QImage& picture)
{
    return toPng(picture).toBase64();
}

QByteArray imageFileToPngBase64(const QString& path)
{
    if (path.isEmpty())
        return {};
    QImageReader reader(path);
    reader.setDecideFormatFromContent(true);
    return toPngBase64(reader.read());
}

} // namespace corvane
