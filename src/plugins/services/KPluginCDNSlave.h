#pragma once

#include "platform/Export.h"

#include <QTimer>

#include <vector>

// Chooses which server to try next, and when: the main server several times, then each of the others. Sends
// no requests itself. Owned by the object that downloads; use from one thread.
class CORVANE_EXPORT KPluginCDNSlave : public QObject
{
    Q_OBJECT

public:
    // Uses the servers for plug-in lists.
    KPluginCDNSlave();
    // Uses the given servers. The first one is the main server.
    KPluginCDNSlave(const QStringList& domains, int triesOfMain);

    void setScheme(const QString& scheme);
    // Replaces the main server with a host with an optional path. Does nothing if `domain` is empty.
    void setMainUrl(const QString& domain);
    void setMainDelayTime(uint milliseconds);

    // Starts again with the main server.
    void reset();
    // Emits timeFinished() when the next server may be tried: immediately the first time, later after a
    // delay.
    void go();
    bool isUsable() const;
    void setToUnusable();
    void skipToNextDomain();

    // Returns the current server's index, or -1 if all have been tried. Used for reports.
    int currentIndex() const;
    QString getCurrentDomainLevel() const;
    int getCurrentDomainRetryCount() const;

    // Returns whether a switch in the user's settings for the plug-in manager is on.
    static bool getSwitchStatus(const QString& key);

Q_SIGNALS:
    // Emitted when the next server may be tried. `prefix` is "https://host", or empty if all servers have
    // been tried.
    void timeFinished(const QString& prefix);

private Q_SLOTS:
    void onTimeOut();

private:
    struct DomainItem
    {
        QString domain;
        int level;
        int total;
        int remaining;
        uint delay;
    };

    bool isInside() const;
    bool isExhausted() const;
    QString getUrl();

    std::vector<DomainItem> m_domains;
    size_t m_currentIndex = 0;
    bool m_firstTry = true;
    QTimer m_timer;
    QString m_scheme = "https";
};
