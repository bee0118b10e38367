#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QObject>
#include <QVariant>

#include <functional>

class KPluginChannelRunnerHandler;

// What all programs know of the channel's requests. The numbers only grow.
struct CORVANE_EXPORT KPluginChannelNotifyRecord
{
    // Both are what the user's settings have now.
    static KPluginChannelNotifyRecord read();
    bool write() const;

    void setNextRequestTime(qint64 secondsFromNow);

    QDateTime lastRequestTime; // what nextRequestTime was before
    QDateTime nextRequestTime;
    qint64 dataVersion = 0;
    qint64 idsSerial = 0;  // counts cycles, each of which may have brought other instances
    qint64 dataSerial = 0; // counts new data
    qint64 requestSerial = 0;
    bool requestResult = false; // of the last one
};

// Shares the schedule and the progress of requests with the other programs of the suite, and tells its owner
// what they do. Moves with its owner to another thread, whose event loop it needs.
class KPluginChannelProcessNotify : public QObject
{
    Q_OBJECT

public:
    // What the servers are told about user and machine, and what they were told when they chose what programs
    // have now.
    enum Filters { RequestFilters, DataFilters };

    KPluginChannelProcessNotify(KPluginChannelRunnerHandler* handler, QObject* parent);

    // Only while no other program may do the same. The owner hears of a new schedule, too. False when nothing
    // can be stored.
    bool update(const std::function<void(KPluginChannelNotifyRecord& record)>& change);

    static QVariantMap readFilters(Filters kind);
    static void writeFilters(Filters kind, const QVariantMap& filters);

private:
    void onChanged();

    KPluginChannelRunnerHandler* const m_handler;
    KPluginChannelNotifyRecord m_lastSeen;
};
