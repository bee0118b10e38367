#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QObject>
#include <QVariant>

#include <functional>

class KPluginChannelRunnerHandler;

// The state of the channel's requests that all programs share. Serial numbers only increase.
struct CORVANE_EXPORT KPluginChannelNotifyRecord
{
    // Reads the record from the user's settings.
    static KPluginChannelNotifyRecord read();
    // Writes the record to the user's settings.
    bool write() const;

    void setNextRequestTime(qint64 secondsFromNow);

    QDateTime lastRequestTime; // the previous value of nextRequestTime
    QDateTime nextRequestTime;
    qint64 dataVersion = 0;
    qint64 idsSerial = 0;  // counts cycles, each of which may have changed the instances
    qint64 dataSerial = 0; // counts changes of the data
    qint64 requestSerial = 0;
    bool requestResult = false; // whether the last request succeeded
};

// Shares the schedule and the progress of requests with the other programs of the suite, and notifies its
// handler of their changes. Needs an event loop on its thread. If its owner is moved to another thread, this
// object is moved, too.
class KPluginChannelProcessNotify : public QObject
{
    Q_OBJECT

public:
    // The sets of fields that describe user and machine: those of the next request, and those for which the
    // servers have chosen the current data.
    enum Filters { RequestFilters, DataFilters };

    KPluginChannelProcessNotify(KPluginChannelRunnerHandler* handler, QObject* parent);

    // Changes the shared record. Call only while you hold the lock that keeps other programs from doing so.
    // The handler is also notified of a new schedule. Returns false if the record can't be stored.
    bool update(const std::function<void(KPluginChannelNotifyRecord& record)>& change);

    static QVariantMap readFilters(Filters kind);
    static void writeFilters(Filters kind, const QVariantMap& filters);

private:
    void onChanged();

    KPluginChannelRunnerHandler* const m_handler;
    KPluginChannelNotifyRecord m_lastSeen;
};
