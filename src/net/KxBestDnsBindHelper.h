#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QStringList>

// Lets the network add-on find the fastest address of a server. Does nothing without the add-on. GUI thread
// only.
class CORVANE_EXPORT KxBestDnsBindHelper : public QObject
{
    Q_OBJECT

public:
    static KxBestDnsBindHelper* Instance();

    void setEnableDnsHook(bool enable);
    // Has no effect.
    void setDcInfo(QObject* dcInfo);

    // Starts the add-on. `key` is the group of its settings.
    void start(const QString& key);
    // Starts the add-on for these hosts only, with their addresses.
    void start(const QString& key, const QMap<QString, QStringList>& hosts);

    // Sets the folder of the plug-in "kdns", which the add-on can use.
    void setPluginFolder(const QString& folder);

    void switchToNextConnectivityIpAsync(const QString& host);
    // Returns another address of the host, or an empty string if there is none.
    QString switchToNextIp(const QString& host);

private Q_SLOTS:
    void _onAboutQuit();

private:
    KxBestDnsBindHelper() = default;

    static bool isAddOnLoaded();
    void initialize();

    bool m_isEnabled = true;
    bool m_isInitialized = false;
};
