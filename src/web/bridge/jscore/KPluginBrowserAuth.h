#pragma once

#include "plugins/services/KPluginAuthInfo.h"

#include <QPointer>

class KPlugin;

// The plug-in whose pages a browser shows, and where these may go. Each browser has its own, on its widget's
// thread.
class CORVANE_EXPORT KPluginBrowserAuth
{
public:
    KPluginBrowserAuth();
    ~KPluginBrowserAuth();

    // Sees to it that the core asks about what the plug-in's pages call. Nothing happens without a name, and
    // once the plug-in's auth info is known.
    void ensureAuthorizer(const QString& pluginName);
    bool checkBrowserUrl(const QString& url, int browserId, qint64 frameId) const;

private:
    QPointer<KPlugin> m_plugin;
    KPluginAuthInfo m_authInfo;
};
