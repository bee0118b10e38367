#pragma once

#include "plugins/channel/KPluginChannelDataCache.h"
#include "plugins/channel/KPluginChannelLogger.h"
#include "plugins/channel/KPluginChannelProcessNotify.h"
#include "plugins/channel/KPluginChannelReporter.h"
#include "plugins/channel/KPluginChannelRunnerHandler.h"
#include "plugins/channel/KPluginChannelSecondCache.h"

#include <QTimer>

#include <deque>

class KPluginChannelRequester;
class KPluginLoadLock;

// Runs the plug-in channel in one program. Reads the data on disk immediately and follows changes by other
// programs. After start(), takes part in fetching: all programs share one schedule. Only one program at a
// time sends requests to the servers, stores the data and notifies the others.
class KPluginChannelRunner : public QObject, private KPluginChannelRunnerHandler
{
    Q_OBJECT

public:
    KPluginChannelRunner(const QString& cacheFolder, const ChannelSettingsPointer& settings, QObject* parent);
    ~KPluginChannelRunner() override;

    // Reads the data on disk without waiting for other programs.
    void read();
    // Starts taking part in fetching. Call on the thread that the object is to work on.
    void start();

Q_SIGNALS:
    void dispatch(const KPluginChannelData& data);
    // Emitted when a request cycle of any program has ended.
    void requestFinished(qint64 serial, bool succeeded);

private:
    using Task = std::function<void()>;

    void onProcessRequestFinished(bool succeeded) override;
    void onDataChanged() override;
    void onNextRequestTimeChanged(const QDateTime& next) override;
    void onPublicDataFinished(const KPluginChannelPublicData& data) override;
    void onFinished(bool succeeded, const QList<qint64>& ids, const KPluginChannelData& data,
                    qint64 interval) override;

    void watchList();
    void join(qint64 requestSerial, int attempts);
    void whenLocked(const Task& task);
    void runWaiting();
    void joinSchedule(qint64 requestSerial);
    void schedule(qint64 secondsFromNow,
                  const std::function<void(KPluginChannelNotifyRecord& record)>& change = {});
    void askIn(qint64 milliseconds);
    // Starts a request cycle, unless another program has sent requests since `due`.
    void startCycle(const QDateTime& due);
    void tellEnd(bool succeeded, qint64 interval, bool isDataNew);
    void endCycle();
    qint64 nextRequestDelay(qint64 interval) const;

    bool dispatchSecondCache();
    bool writeSecondCache(const KPluginChannelData& data, qint64 version, const QVariantMap& filters);
    void rebuild(const QVariantMap& filters);

    const QString m_folder;
    const ChannelSettingsPointer m_settings;
    const KPluginChannelLogger m_log;
    const KPluginChannelReporter m_reporter;
    const KPluginChannelDataCache m_dataCache;
    const KPluginChannelSecondCache m_secondCache;
    KPluginChannelProcessNotify* const m_processNotify;
    qint64 m_requestSerial = 0;
    QDateTime m_listTime; // the modification time of the file that was last read or written

    KPluginLoadLock* m_lock = nullptr; // null until start()
    QTimer* m_lockTimer = nullptr;     // active while waiting for the lock
    KPluginChannelRequester* m_requester = nullptr;
    QTimer* m_requestTimer = nullptr;
    QDateTime m_nextRequestTime; // the time that m_requestTimer waits for
    std::deque<Task> m_waiting;  // tasks that need the lock
    bool m_isCycleRunning = false;
    KPluginChannelPublicData m_publicData; // the published data of the current cycle
    QVariantMap m_filters;
};
