#include "web/jsapi/KxJSApiIniFileHandler.h"

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/ProtectedPaths.h"

#include <json/json.h>

#include <QSettings>

namespace {

const corvane::PageNamespace settingsFiles("common.ini", corvane::createHandler<KxJSApiIniFileHandler>);

// An empty name, or one of separators, stands for all that there is.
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

// Changes the file, unless that would ruin it.
void change(KxWebViewJSContext& context, const QString& path, const std::function<void(QSettings&)>& change)
{
    if (corvane::isProtectedPath(path))
        return corvane::refuseCall(context, "illegal path");
    QSettings file(path, QSettings::IniFormat);
    // It is read only now.
    file.allKeys();
    if (file.status() == QSettings::FormatError)
        return corvane::refuseCall(context, "illegal file");
    change(file);
    file.sync();
    if (file.status() != QSettings::NoError)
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
    const QVariantMap values = parameters["keys"].toMap();
    change(context, handlePath(parameters["path"].toString()), [&](QSettings& file) {
        file.beginGroup(parameters["group"].toString());
        for (auto value = values.begin(); value != values.end(); ++value) {
            if (isName(value.key()))
                file.setValue(value.key(), value.value());
        }
        file.endGroup();
    });
}

void KxJSApiIniFileHandler::getValues(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    QSettings file(handlePath(parameters["path"].toString()), QSettings::IniFormat);
    file.beginGroup(parameters["group"].toString());
    Json::Value data(Json::objectValue);
    for (const QString& key : parameters["keys"].toStringList())
        data[key.toStdString()] = file.value(key).toString().toStdString();
    context.m_result["data"] = data;
}

void KxJSApiIniFileHandler::removeValues(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    change(context, handlePath(parameters["path"].toString()), [&](QSettings& file) {
        file.beginGroup(parameters["group"].toString());
        for (const QString& key : parameters["keys"].toStringList()) {
            if (isName(key))
                file.remove(key);
        }
        file.endGroup();
    });
}

void KxJSApiIniFileHandler::removeGroups(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    change(context, handlePath(parameters["path"].toString()), [&](QSettings& file) {
        for (const QString& group : parameters["groups"].toStringList()) {
            if (!isName(group))
                continue;
            file.beginGroup(group);
            file.remove(QString());
            file.endGroup();
        }
    });
}

void KxJSApiIniFileHandler::listGroups(KxWebViewJSContext& context)
{
    const QString path = parseContextArgs(context, true)["path"].toString();
    context.m_result["data"] = toList(QSettings(handlePath(path), QSettings::IniFormat).childGroups());
}

void KxJSApiIniFileHandler::listKeys(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    QSettings file(handlePath(parameters["path"].toString()), QSettings::IniFormat);
    file.beginGroup(parameters["group"].toString());
    context.m_result["keys"] = toList(file.childKeys());
}

#include "moc_KxJSApiIniFileHandler.cpp"
