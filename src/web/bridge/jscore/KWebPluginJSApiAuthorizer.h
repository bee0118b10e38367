#pragma once

#include "plugins/services/KPluginAuthInfo.h"
#include "web/bridge/jscore/KJSApiAuthorizer.h"

#include <QSet>

// What decided about a call or an address of a plug-in's pages, as people are told.
struct PluginPermission
{
    bool isAllowed = false;
    QString rule;
};

// Decides what the pages of one plug-in may call: by the plug-in's auth_info and a few rules for all. The
// core owns it and asks on the GUI thread.
class CORVANE_EXPORT KWebPluginJSApiAuthorizer : public KJSApiAuthorizer
{
public:
    // Before it is registered.
    void init(const QString& pluginName, const KPluginAuthInfo& authInfo);
    KPluginAuthInfo authInfo() const { return m_authInfo; }

    // The decisions themselves, also for whoever only wants to know. The call's rights are those that it
    // declares.
    static PluginPermission judgeCall(const KPluginAuthInfo& authInfo, const QString& apiName,
                                      quint32 scopes);
    static PluginPermission judgeAddress(const KPluginAuthInfo& authInfo, const QString& pluginFolder,
                                         const QString& url);

    // Whether the plug-in's browser may go there. The numbers are the browser's and the frame's.
    static bool doBrowserUrlAuth(const QString& pluginFolder, const KPluginAuthInfo& authInfo,
                                 const QString& url, int browserId, qint64 frameId);

protected:
    QString GetAuthListKey(const QueryAuthInfo& question) override;
    bool DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope) override;

private:
    void record(const QString& apiName, bool hasDefaultAuth, bool isAllowed);

    QString m_pluginName;
    KPluginAuthInfo m_authInfo;
    QSet<QString> m_recorded;
};

namespace KWebPluginAuthorizerTool {

// A plug-in without auth info may go anywhere.
CORVANE_EXPORT bool doCheckBrowserUrl(const QString& pluginFolder, const KPluginAuthInfo& authInfo,
                                      const QString& url, int browserId, qint64 frameId);
// Finds the plug-in's auth info and has the core ask an authorizer of it about the plug-in's pages.
CORVANE_EXPORT void registerPluginAuthorizerToMAVJSCore(const QString& pluginName, KPluginAuthInfo& authInfo);

} // namespace KWebPluginAuthorizerTool
