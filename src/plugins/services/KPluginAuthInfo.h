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

struct ApiNamespaceAuthInfo
{
    KPluginAuthType::AuthType authType = KPluginAuthType::authCannotuse;
    QString name;
};

struct ApiAuthInfo
{
    KPluginAuthType::AuthType authType = KPluginAuthType::authCannotuse;
    QString name;
    QMap<QString, QString> parameters;
};

struct UrlAuthInfo
{
    QStringList redirectHosts;
};

// What a plug-in's pages may call and which hosts they may reach, as the plug-in's auth_info says it. Text
// that isn't understood leaves out what it is about.
class CORVANE_EXPORT KPluginAuthInfo
{
public:
    using AuthType = KPluginAuthType::AuthType;

    KPluginAuthInfo() = default;
    KPluginAuthInfo(const QString& pluginName, const QString& authInfo);
    KPluginAuthInfo(const QString& pluginName, const QMap<QString, ApiNamespaceAuthInfo>& namespaces,
                    const QMap<QString, ApiAuthInfo>& apis, const UrlAuthInfo& urls);

    // False when the text wasn't JSON.
    bool isParseSuccess() const { return m_isParsed; }
    bool isEmpty() const;

    // These leave the type alone where nothing is said of the call.
    bool isApiInApiNode(const QString& apiName, AuthType& authType) const;
    // The longest namespace that the name begins with decides.
    bool isApiInNamespaceNode(const QString& apiName, AuthType& authType) const;
    // Whether the web address leads to one of the hosts, in letter case or not. Others below them don't
    // count.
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
