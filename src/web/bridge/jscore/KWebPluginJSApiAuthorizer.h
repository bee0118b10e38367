#pragma once

#include "plugins/services/KPluginAuthInfo.h"
#include "web/bridge/jscore/KJSApiAuthorizer.h"

#include <QSet>

// The decision on a call or an address of a plug-in's page, with the rule that decided, as readable text.
struct PluginPermission
{
    bool isAllowed = false;
    QString rule;
};

// Decides what the pages of one plug-in may call, by the plug-in's auth_info and a few general rules. Owned
// by the JavaScript core, which calls it on the GUI thread.
class CORVANE_EXPORT KWebPluginJSApiAuthorizer : public KJSApiAuthorizer
{
public:
    // Sets the plug-in and its permissions. Call before the authorizer is registered.
    void init(const QString& pluginName, const KPluginAuthInfo& authInfo);
    KPluginAuthInfo authInfo() const { return m_authInfo; }

    // Returns the decision on a call. `scopes` are the rights that the called function declares.
    static PluginPermission judgeCall(const KPluginAuthInfo& authInfo, const QString& apiName,
                                      quint32 scopes);
    // Returns the decision on an address that the plug-in's browser is to open.
    static PluginPermission judgeAddress(const KPluginAuthInfo& authInfo, const QString& pluginFolder,
                                         const QString& url);

    // Returns whether the plug-in's browser may open the address, and writes the decision into the log.
    static bool doBrowserUrlAuth(const QString& pluginFolder, const KPluginAuthInfo& authInfo,
                                 const QString& url, int browserId, qint64 frameId);

protected:
    QString GetAuthListKey(const QueryAuthInfo& question) override;
    bool DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope) override;

private:
    bool isLeftToUser(const QueryAuthInfo& question) const;
    bool isPluginsPage(const QueryAuthInfo& question) const;
    void record(const QString& apiName, bool hasDefaultAuth, bool isAllowed);

    QString m_pluginName;
    KPluginAuthInfo m_authInfo;
    QSet<QString> m_recorded;
};

namespace KWebPluginAuthorizerTool {

// Returns whether the plug-in's browser may open the address. A plug-in without permissions may open any.
CORVANE_EXPORT bool doCheckBrowserUrl(const QString& pluginFolder, const KPluginAuthInfo& authInfo,
                                      const QString& url, int browserId, qint64 frameId);
// Reads the plug-in's permissions into authInfo and registers an authorizer for them with the JavaScript
// core.
CORVANE_EXPORT void registerPluginAuthorizerToMAVJSCore(const QString& pluginName, KPluginAuthInfo& authInfo);

} // namespace KWebPluginAuthorizerTool
