#pragma once

#include "platform/download/KDownloadTask.h"
#include "services/domains/DomainConfigUrl.h"

#include <QList>
#include <QTimer>

// Finds out whether the address of a domain configuration answers, once or again and again, and looks for
// another one that does. Owned by the domain configuration, on the GUI thread.
class KConfigChecker : public QObject
{
    Q_OBJECT

public:
    explicit KConfigChecker(QObject* parent);

    // Forgets everything, also a check that is under way.
    void reset();
    void setCurrentConfig(const DomainConfigUrl& config);
    void setConfigUrls(const QList<DomainConfigUrl>& configs);

    void startPeriodicCheck();
    void checkCurrentConfig();

Q_SIGNALS:
    // Another address answers than the one in use.
    void configUrlsCheckFinished(bool ok, const QString& url, const QString& version);
    // What checkCurrentConfig has found.
    void configUrlCheckFinished(bool ok);

private:
    void onCheckTimeout();
    void checkConfigUrl(bool retry);
    void onCheckSuccess();
    void onCheckError();

    DomainConfigUrl m_current;
    DomainConfigUrl m_candidate; // what the next check asks
    DomainConfigUrl m_checked;   // what the running one asks
    QList<DomainConfigUrl> m_configs;
    KDownloadTask m_task;
    QTimer m_checkTimer;
    int m_retryCount = 0;
    bool m_isSingleCheck = false;
};
