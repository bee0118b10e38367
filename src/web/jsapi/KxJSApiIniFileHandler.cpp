#include "web/jsapi/KxJSApiIniFileHandler.h"

#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/IniText.h"
#include "web/jsapi/ProtectedPaths.h"

#include <json/json.h>

#include <QFileInfo>
#include <QLockFile>
#include <QSettings>

#include <optional>

namespace {

const corvane::PageNamespace settingsFiles("common.ini", corvane::createHandler<KxJSApiIniFileHandler>);

constexpr int LongestWait = 5000; // in milliseconds, for other programs that write the file

// Returns whether the text is the name of a group or key. An empty name, or one of slashes only, would mean
// the whole file.
bool isName(const QString& text)
{
    return !QString(text).remove('/').isEmpty();
}

Json::Value toList(const QStringList& texts)
{
    Json::Value list(Json::arrayValue);
    for (const QString& text : texts)
        list.append(text.toStdString());
    return list;
}

// Returns the file's content, which is empty if there is no such file. On failure, returns nothing. Reading
// from a pipe or a device could take forever.
std::optional<QByteArray> contentOf(const QString& path)
{
    QFile file(path);
    if (!file.exists())
        return QByteArray();
    if (!QFileInfo(path).isFile() || !file.open(QFile::ReadOnly))
        return {};
    const QByteArray content = file.readAll();
    return file.error() == QFile::NoError ? std::optional(content) : std::nullopt;
}

void read(const QString& path, const std::function<void(QSettings&)>& function)
{
    corvane::IniText(contentOf(path).value_or(QByteArray())).read(function);
}

// Changes the file's text with the function, which returns false on failure. Leaves files unchanged that
// aren't INI files.
void change(KxWebViewJSContext& context, const QString& path,
            const std::function<bool(corvane::IniText&)>& change)
{
    if (corvane::isProtectedPath(path))
        return corvane::refuseCall(context, "illegal path");
    platform::makeUserFolder(QFileInfo(path).path());
    // Programs that write the file with QSettings use the same lock.
    QLockFile lock(path + ".lock");
    const std::optional<QByteArray> before = lock.tryLock(LongestWait) ? contentOf(path) : std::nullopt;
    if (!before)
        return corvane::refuseCall(context, "write file failed");
    corvane::IniText text(*before);
    if (!text.isValid())
        return corvane::refuseCall(context, "illegal file");
    const bool isChanged = change(text);
    if (!isChanged || (text.text() != *before && !platform::writeWholeFile(path, text.text())))
        corvane::refuseCall(context, "write file failed");
}

} // namespace

QString KxJSApiIniFileHandler::defaultPath()
{
    return corvane::expandPathMacros("%TEMP%/kvekinidata", QString());
}

QString KxJSApiIniFileHandler::handlePath(const QString& path)
{
    return corvane::expandPathMacros(path, defaultPath());
}

void KxJSApiIniFileHandler::setValues(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QVariantMap given = parameters["keys"].toMap();
    QVariantMap values;
    for (auto value = given.begin(); value != given.end(); ++value) {
        if (isName(value.key()))
            values.insert(value.key(), value.value());
    }
    change(context, handlePath(parameters["path"].toString()),
           [&](corvane::IniText& text) { return text.setValues(parameters["group"].toString(), values); });
}

void KxJSApiIniFileHandler::getValues(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    Json::Value data(Json::objectValue);
    read(handlePath(parameters["path"].toString()), [&](QSettings& file) {
        file.beginGroup(parameters["group"].toString());
        for (const QString& key : parameters["keys"].toStringList()) {
            // A text with commas that aren't in quotation marks is a list for QSettings.
            const QVariant value = file.value(key);
            const QStringList parts = value.toStringList();
            data[key.toStdString()] = (parts.size() > 1 ? parts.join(", ") : value.toString()).toStdString();
        }
    });
    context.m_result["data"] = data;
}

void KxJSApiIniFileHandler::removeValues(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    change(context, handlePath(parameters["path"].toString()), [&](corvane::IniText& text) {
        for (const QString& key : parameters["keys"].toStringList()) {
            if (isName(key))
                text.removeKey(parameters["group"].toString(), key);
        }
        return true;
    });
}

void KxJSApiIniFileHandler::removeGroups(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    change(context, handlePath(parameters["path"].toString()), [&](corvane::IniText& text) {
        for (const QString& group : parameters["groups"].toStringList()) {
            if (isName(group))
                text.removeGroup(group);
        }
        return true;
    });
}

void KxJSApiIniFileHandler::listGroups(KxWebViewJSContext& context)
{
    read(handlePath(parseContextArgs(context, true)["path"].toString()),
         [&](QSettings& file) { context.m_result["data"] = toList(file.childGroups()); });
}

void KxJSApiIniFileHandler::listKeys(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    read(handlePath(parameters["path"].toString()), [&](QSettings& file) {
        file.beginGroup(parameters["group"].toString());
        context.m_result["keys"] = toList(file.childKeys());
    });
}

#include "moc_KxJSApiIniFileHandler.cpp"
