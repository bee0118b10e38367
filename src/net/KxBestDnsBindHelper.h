#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QStringList>

// Has the network add-on find the address of a server that answers best. One in a process, on the GUI thread.
// Without the add-on it does nothing.
class CORVANE_EXPORT KxBestDnsBindHelper : public QObject
{
    Q_OBJECT

public:
    static KxBestDnsBindHelper* Instance();

    void setEnableDnsHook(bool enable);
    // Nothing depends on it.
    void setDcInfo(QObject* dcInfo);

    // The key names the settings that the add-on reads.
    void start(const QString& key);
    // Only for these hosts, with their addresses.
    void start(const QString& key, const QMap<QString, QStringList>& hosts);

    // The folder of the plug-in "kdns", which the add-on may use.
    void setPluginFolder(const QString& folder);

    void switchToNextConnectivityIpAsync(const QString& host);
    // The address to take instead of the last one; empty when there is none.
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
