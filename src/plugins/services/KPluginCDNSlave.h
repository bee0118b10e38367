#pragma once

#include "platform/Export.h"

#include <QTimer>

#include <vector>

// Tells which server to try next, and when: the main one more than once, then each of the others. It fetches
// nothing itself. Belongs to one thread; owned by who downloads.
class CORVANE_EXPORT KPluginCDNSlave : public QObject
{
    Q_OBJECT

public:
    // For the lists of plug-ins.
    KPluginCDNSlave();
    // The main one is the first.
    KPluginCDNSlave(const QStringList& domains, int triesOfMain);

    void setScheme(const QString& scheme);
    // A host with an optional path, in place of the first one; an empty one changes nothing.
    void setMainUrl(const QString& domain);
    void setMainDelayTime(uint milliseconds);

    // From the beginning.
    void reset();
    // timeFinished follows, at once the first time.
    void go();
    bool isUsable() const;
    void setToUnusable();
    void skipToNextDomain();

    // For reports. The index is -1 behind the last one.
    int currentIndex() const;
    QString getCurrentDomainLevel() const;
    int getCurrentDomainRetryCount() const;

    // A switch of the user's settings for the plug-in manager.
    static bool getSwitchStatus(const QString& key);

Q_SIGNALS:
    // "https://host"; empty when there is nothing left to try.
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
