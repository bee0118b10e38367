#pragma once

#include "plugins/services/KPluginAuthInfo.h"

#include <QPointer>

class KPlugin;

// Checks the addresses and calls of the pages that a browser shows for a plug-in. Each browser needs its own
// object. Use it on the thread of the browser's widget.
class CORVANE_EXPORT KPluginBrowserAuth
{
public:
    KPluginBrowserAuth();
    ~KPluginBrowserAuth();

    // Registers an authorizer for the plug-in's pages with the JavaScript core. Does nothing if pluginName
    // is empty or the plug-in's permissions are known already.
    void ensureAuthorizer(const QString& pluginName);
    bool checkBrowserUrl(const QString& url, int browserId, qint64 frameId) const;

private:
    QPointer<KPlugin> m_plugin;
    KPluginAuthInfo m_authInfo;
};
