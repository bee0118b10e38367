#include "plugins/services/KSetupPluginAuthInfoParser.h"

#include "platform/krt/KDES.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr char Tag[] = "KSetupPluginAuthInfoParser";
const QString FileName = QStringLiteral("setuppluginauthinfo.json");

void fail(const char* function, const QString& error)
{
    KxLoggerLite::writeError(Tag, QString("function: %1, error: %2").arg(function, error));
}

// Reads a JSON file. Returns false and sets error on failure.
bool readJsonDocumentFromFile(const QString& path, const QString& key, QJsonDocument& document,
                              QString& error)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) {
        error = FileName + " file open failed!";
        return false;
    }
    QByteArray data = file.readAll();
    if (data.isEmpty()) {
        error = FileName + " file data is empty!";
        return false;
    }
    if (!key.isEmpty() && !krt::KDES::decrypt(key, data)) {
        error = FileName + " file decrypt failed!";
        return false;
    }
    QJsonParseError parseError;
    document = QJsonDocument::fromJson(data, &parseError);
    error = FileName + " file parse to json error message is " + parseError.errorString();
    return parseError.error == QJsonParseError::NoError;
}

void parsePluginListItem(const QJsonValue& value, QMap<QString, QString>& authInfos)
{
    const char* const function = "`anonymous-namespace'::parsePluginListItem";
    if (!value.isArray())
        return fail(function, "The json data isn't a array in " + FileName + '!');
    for (const QJsonValue& element : value.toArray()) {
        const QString name = element["plugin_name"].toString();
        const QJsonValue authInfo = element["auth_info"];
        if (name.isEmpty())
            fail(function, QString("The content of the plugin_name field is empty in the %1!").arg(FileName));
        else if (authInfo.isUndefined())
            fail(function, QString("The auth_info field isn't included in the %1!").arg(FileName));
        else if (!authInfo.isObject())
            fail(function, QString("The auth_info field isn't a json object in the %1!").arg(FileName));
        else
            authInfos[name] =
                QString::fromUtf8(QJsonDocument(authInfo.toObject()).toJson(QJsonDocument::Compact));
    }
}

void parseAuthInfoFromJsonData(const QJsonDocument& document, QMap<QString, QString>& authInfos)
{
    const char* const function = "`anonymous-namespace'::parseAuthInfoFromJsonData";
    const QJsonObject root = document.object();
    if (root.isEmpty())
        fail(function, QString("The file %1 data is empty!").arg(FileName));
    else if (!root.contains("plugin_list"))
        fail(function, QString("The plugin_list field isn't included in the %1!").arg(FileName));
    else
        parsePluginListItem(root["plugin_list"], authInfos);
}

} // namespace

KSetupPluginAuthInfoParser& KSetupPluginAuthInfoParser::instance()
{
    static KSetupPluginAuthInfoParser parser;
    return parser;
}

QString KSetupPluginAuthInfoParser::getAuthInfo(const QString& pluginName)
{
    std::call_once(m_inited, [this] { doInit(); });
    return m_authInfos.value(pluginName);
}

void KSetupPluginAuthInfoParser::doInit()
{
    const char* const function = "KSetupPluginAuthInfoParser::doInit";
    const QString path = krt::dirs::frameworks("setupplugincfg/" + FileName);
    if (!QFile::exists(path)) {
        KxLoggerLite::writeInfo(
            Tag, QString("function: %1, info: %2 file is not exists!").arg(function, FileName));
        return;
    }
    QJsonDocument document;
    QString error;
    if (readJsonDocumentFromFile(path, krt::kcmc::value("SetupPluginAuthInfo", "Key"), document, error))
        parseAuthInfoFromJsonData(document, m_authInfos);
    else
        fail(function, QString("%1 failed to read the file content!errorMsg: %2").arg(FileName, error));
}
