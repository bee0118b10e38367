#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QUrl>

class QTimer;

// Regularly checks whether a server can be reached. Owned by the application object. The settings
// "nsm_disable", "nsm_url" and "nsm_interval" (in seconds) configure it. GUI thread only.
class CORVANE_EXPORT KNetworkStateMaintainer : public QObject
{
    Q_OBJECT

public:
    static void ensureInit();
    // Returns the only instance, or null while the application ends.
    static KNetworkStateMaintainer* instance();
    // Returns whether the last check was successful. Initially true.
    static bool isConnectedToInternet();

Q_SIGNALS:
    void networkStateChange(bool connected);

private Q_SLOTS:
    void onAboutToQuit();
    void onTimeout();

private:
    explicit KNetworkStateMaintainer(QObject* parent);

    void checkConnectedToInternet();
    void setCurrentState(bool isConnected);

    QTimer* m_timer = nullptr;
    QUrl m_probeUrl;
};
