#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QUrl>

class QTimer;

// Asks a server now and then whether it can be reached. The application object owns it. The settings
// "nsm_disable", "nsm_url" and "nsm_interval" (seconds) say whether, whom and how often. GUI thread only.
class CORVANE_EXPORT KNetworkStateMaintainer : public QObject
{
    Q_OBJECT

public:
    static void ensureInit();
    // Null while the application ends.
    static KNetworkStateMaintainer* instance();
    // True until a server couldn't be reached.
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
