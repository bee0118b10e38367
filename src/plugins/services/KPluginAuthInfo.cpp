#include "plugins/services/KPluginAuthInfo.h"

#include "platform/AddressForLog.h"
#include "runtime/KxLoggerLite.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

#include <algorithm>

namespace {

using AuthType = KPluginAuthType::AuthType;

struct TypeName
{
    AuthType type;
    const char* text; // the name in the document
    const char* name;
};

constexpr TypeName TypeNames[] = {
    {KPluginAuthType::authCanuse, "canuse", "authCanuse"},
    {KPluginAuthType::authCannotuse, "cannotuse", "authCannotuse"},
    {KPluginAuthType::authAskUser, "askuser", "authAskUser"},
    {KPluginAuthType::authUnknown, nullptr, "authUnknown"},
};

AuthType toAuthType(const QString& text)
{
    for (const TypeName& entry : TypeNames) {
        if (entry.text && text.compare(QLatin1String(entry.text), Qt::CaseInsensitive) == 0)
            return entry.type;
    }
    return KPluginAuthType::authUnknown;
}

bool isFindUrl(const QStringList& hosts, const QString& url)
{
    if (url.isEmpty())
        return false;
    QUrl address(url, QUrl::TolerantMode);
    if (!address.isValid()) {
        KxLoggerLite::writeWarning(
            "kpluginmgr", QString("isFindUrl qurl is invalid,url:%1").arg(platform::addressForLog(url)));
        return false;
    }
    if (address.scheme().isEmpty())
        address = QUrl("https://" + url, QUrl::TolerantMode);
    if (address.scheme() != "https" && address.scheme() != "http")
        return false;
    return hosts.contains(address.host(QUrl::FullyDecoded), Qt::CaseInsensitive);
}

// Reads an element of one of the two arrays. Returns the error, or an empty string on success.
QString findFault(const QJsonValue& element, int index, QString& name, AuthType& type)
{
    if (!element.isObject())
        return QString("index:%1 of valueArray is not object").arg(index);
    name = element["name"].toString();
    if (name.isEmpty())
        return QString("index:%1 of valueArray name is empty").arg(index);
    type = toAuthType(element["authtype"].toString());
    if (type == KPluginAuthType::authUnknown)
        return QString("index:%1 of valueArray authType is authUnknown").arg(index);
    return {};
}

} // namespace

KPluginAuthInfo::KPluginAuthInfo(const QString& pluginName, const QString& authInfo)
    : m_pluginName(pluginName)
{
    parseAuthInfo(authInfo);
}

KPluginAuthInfo::KPluginAuthInfo(const QString& pluginName,
                                 const QMap<QString, ApiNamespaceAuthInfo>& namespaces,
                                 const QMap<QString, ApiAuthInfo>& apis, const UrlAuthInfo& urls)
    : m_pluginName(pluginName)
    , m_namespaces(namespaces)
    , m_apis(apis)
    , m_urls(urls)
{}

bool KPluginAuthInfo::isEmpty() const
{
    return m_namespaces.isEmpty() && m_apis.isEmpty() && m_urls.redirectHosts.isEmpty();
}

bool KPluginAuthInfo::isApiInApiNode(const QString& apiName, AuthType& authType) const
{
    const auto api = m_apis.constFind(apiName);
    if (apiName.isEmpty() || api == m_apis.cend())
        return false;
    authType = api->authType;
    return true;
}

bool KPluginAuthInfo::isApiInNamespaceNode(const QString& apiName, AuthType& authType) const
{
    for (QString prefix = apiName; !prefix.isEmpty(); prefix.truncate(qMax(0, prefix.lastIndexOf('.')))) {
        const auto rule = m_namespaces.constFind(prefix);
        if (rule == m_namespaces.cend())
            continue;
        authType = rule->authType;
        return true;
    }
    return false;
}

bool KPluginAuthInfo::isUrlInRedirectUrlNode(const QString& url) const
{
    return isFindUrl(m_urls.redirectHosts, url);
}

QMap<QString, QString> KPluginAuthInfo::getApiAuthPara(const QString& apiName) const
{
    return m_apis.value(apiName).parameters;
}

QString KPluginAuthInfo::getAuthInfoStr(AuthType authType)
{
    const auto* const entry = std::find_if(std::begin(TypeNames), std::end(TypeNames),
                                           [=](const TypeName& next) { return next.type == authType; });
    return entry == std::end(TypeNames) ? QString() : entry->name;
}

void KPluginAuthInfo::parseAuthInfo(const QString& text)
{
    const char* const function = "parseAuthInfo";
    if (text.isEmpty())
        return warn(function, "authInfo is empty");
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(text.toUtf8(), &error);
    if (error.error != QJsonParseError::NoError) {
        m_isParsed = false;
        return warn(function, QString("parse error, errorCode: %1, errorStr: %2")
                                  .arg(QString::number(error.error), error.errorString()));
    }
    if (document.isEmpty())
        return warn(function, document.isObject() ? "jsonRoot is empty" : "jsonDoc is empty");
    if (!document.isObject())
        return warn(function, "jsonDoc is not object");

    const QJsonObject root = document.object();
    if (root.contains("apinamespace") && !parseApiNamespaceAuthInfo(root["apinamespace"]))
        warn(function, "fail to parse apiNamespaceAuthInfo");
    if (root.contains("api") && !parseApiAuthInfo(root["api"]))
        warn(function, "fail to parse apiAuthInfo");
    if (root.contains("url") && !parseUrlAuthInfo(root["url"]))
        warn(function, "fail to parse urlAuthInfo");
}

bool KPluginAuthInfo::parseApiNamespaceAuthInfo(const QJsonValue& value)
{
    if (!value.isArray()) {
        warn(__func__, "apiNamespaceAuthInfo is not array");
        return false;
    }
    const QJsonArray elements = value.toArray();
    for (int i = 0; i < elements.size(); ++i) {
        ApiNamespaceAuthInfo rule;
        const QString fault = findFault(elements[i], i, rule.name, rule.authType);
        if (fault.isEmpty())
            m_namespaces.insert(rule.name, rule);
        else
            warn(__func__, fault);
    }
    log(__func__, QString("count of apiNamespaceAuthInfo is %1").arg(m_namespaces.size()));
    return true;
}

bool KPluginAuthInfo::parseApiAuthInfo(const QJsonValue& value)
{
    if (!value.isArray()) {
        warn(__func__, "apiAuthInfo is not array");
        return false;
    }
    bool areParametersFine = true;
    const QJsonArray elements = value.toArray();
    for (int i = 0; i < elements.size(); ++i) {
        ApiAuthInfo rule;
        const QString fault = findFault(elements[i], i, rule.name, rule.authType);
        if (!fault.isEmpty()) {
            warn(__func__, fault);
            continue;
        }
        if (elements[i].toObject().contains("param")) {
            areParametersFine = parseApiParaAuthInfo(elements[i]["param"], rule.parameters);
            if (!areParametersFine) {
                warn(__func__, QString("index:%1 of valueArray fail to parse para").arg(i));
                continue;
            }
        }
        m_apis.insert(rule.name, rule);
    }
    log(__func__, QString("count of apiAuthInfo is %1").arg(m_apis.size()));
    return areParametersFine;
}

bool KPluginAuthInfo::parseApiParaAuthInfo(const QJsonValue& value, QMap<QString, QString>& parameters)
{
    if (!value.isObject()) {
        warn(__func__, "apiParaAuthInfo is not object");
        return false;
    }
    const QJsonObject members = value.toObject();
    for (auto member = members.begin(); member != members.end(); ++member) {
        if (member.key().isEmpty()) {
            warn(__func__, "curr key of para is empty, skip");
        } else if (!member.value().isString()) {
            warn(__func__, "curr value of para is not string, skip");
        } else {
            parameters.insert(member.key(), member.value().toString());
            log(__func__, QString("count of apiParaAuthInfo is %1").arg(parameters.size()));
        }
    }
    return true;
}

bool KPluginAuthInfo::parseUrlAuthInfo(const QJsonValue& value)
{
    if (!value.isObject()) {
        warn(__func__, "urlAuthInfo is not object");
        return false;
    }
    const QJsonObject members = value.toObject();
    if (!members.contains("redirect_url"))
        return true;
    const QJsonValue hosts = members["redirect_url"];
    if (!hosts.isArray())
        warn(__func__, "jsonValueUrl is not array");
    for (const QJsonValue& host : hosts.toArray()) {
        if (host.toString().isEmpty())
            warn(__func__, "curr url is empty, skip");
        else
            m_urls.redirectHosts << host.toString();
    }
    log(__func__, QString("result of parsing redirect_url, urlCount: %1").arg(m_urls.redirectHosts.size()));
    return true;
}

void KPluginAuthInfo::log(const char* function, const QString& message) const
{
    const QString line = QString("function: KPluginAuthInfo::%1, pluginName: %2, info: %3");
    KxLoggerLite::writeInfo("kpluginmgr", line.arg(function, m_pluginName, message));
}

void KPluginAuthInfo::warn(const char* function, const QString& message) const
{
    const QString line = QString("function: KPluginAuthInfo::%1, pluginName: %2, warning: %3");
    KxLoggerLite::writeWarning("kpluginmgr", line.arg(function, m_pluginName, message));
}
