#pragma once

#include "platform/download/KDownloadTask.h"
#include "services/domains/DomainConfigUrl.h"

#include <QList>
#include <QTimer>

// Checks whether the address of a domain configuration is available, once or periodically, and searches for
// another one if it isn't. Owned by the domain configuration. GUI thread only.
class KConfigChecker : public QObject
{
    Q_OBJECT

public:
    explicit KConfigChecker(QObject* parent);

    // Cancels a running check and clears all addresses.
    void reset();
    void setCurrentConfig(const DomainConfigUrl& config);
    void setConfigUrls(const QList<DomainConfigUrl>& configs);

    void startPeriodicCheck();
    void checkCurrentConfig();

Q_SIGNALS:
    // Emitted when the addresses have been checked. If `ok` is true, `url` and `version` are another
    // available address.
    void configUrlsCheckFinished(bool ok, const QString& url, const QString& version);
    // Emitted with the result of checkCurrentConfig().
    void configUrlCheckFinished(bool ok);

private:
    void onCheckTimeout();
    void checkConfigUrl(bool retry);
    void onCheckSuccess();
    void onCheckError();

    DomainConfigUrl m_current;
    DomainConfigUrl m_candidate; // the address that the next check uses
    DomainConfigUrl m_checked;   // the address that the current check uses
    QList<DomainConfigUrl> m_configs;
    KDownloadTask m_task;
    QTimer m_checkTimer;
    int m_retryCount = 0;
    bool m_isSingleCheck = false;
};
