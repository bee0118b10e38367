#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QStringList>

class QJsonValue;

class KPluginAuthType
{
public:
    enum AuthType : qint32 { authUnknown = -1, authCanuse = 0, authCannotuse = 1, authAskUser = 2 };
};

// The rule for all functions in a namespace.
struct ApiNamespaceAuthInfo
{
    KPluginAuthType::AuthType authType = KPluginAuthType::authCannotuse;
    QString name;
};

// The rule for one function, with its parameters.
struct ApiAuthInfo
{
    KPluginAuthType::AuthType authType = KPluginAuthType::authCannotuse;
    QString name;
    QMap<QString, QString> parameters;
};

// The hosts that a plug-in's pages may be redirected to.
struct UrlAuthInfo
{
    QStringList redirectHosts;
};

// The functions that a plug-in's pages may call and the hosts that they may open, read from the plug-in's
// auth_info. Ignores invalid entries.
class CORVANE_EXPORT KPluginAuthInfo
{
public:
    using AuthType = KPluginAuthType::AuthType;

    KPluginAuthInfo() = default;
    KPluginAuthInfo(const QString& pluginName, const QString& authInfo);
    KPluginAuthInfo(const QString& pluginName, const QMap<QString, ApiNamespaceAuthInfo>& namespaces,
                    const QMap<QString, ApiAuthInfo>& apis, const UrlAuthInfo& urls);

    // Returns false if the text wasn't valid JSON.
    bool isParseSuccess() const { return m_isParsed; }
    bool isEmpty() const;

    // Returns whether there is a rule for the function, and sets authType if so.
    bool isApiInApiNode(const QString& apiName, AuthType& authType) const;
    // Returns whether there is a rule for one of the function's namespaces. If so, sets authType to the rule
    // for the longest of them.
    bool isApiInNamespaceNode(const QString& apiName, AuthType& authType) const;
    // Returns whether url's host is one that the plug-in's pages may be redirected to. Case-insensitive.
    // Subdomains don't match.
    bool isUrlInRedirectUrlNode(const QString& url) const;
    QMap<QString, QString> getApiAuthPara(const QString& apiName) const;
    static QString getAuthInfoStr(AuthType authType);

private:
    void parseAuthInfo(const QString& text);
    bool parseApiNamespaceAuthInfo(const QJsonValue& value);
    bool parseApiAuthInfo(const QJsonValue& value);
    bool parseApiParaAuthInfo(const QJsonValue& value, QMap<QString, QString>& parameters);
    bool parseUrlAuthInfo(const QJsonValue& value);
    void log(const char* function, const QString& message) const;
    void warn(const char* function, const QString& message) const;

    bool m_isParsed = true;
    QString m_pluginName;
    QMap<QString, ApiNamespaceAuthInfo> m_namespaces;
    QMap<QString, ApiAuthInfo> m_apis;
    UrlAuthInfo m_urls;
};
