#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

#include <memory>

struct KPluginChannelData;

// The plug-in channel, through which plug-ins and their configuration are published for each program of the
// suite. Programs share the data: all of them use what one has fetched last, and are notified of newer data
// while they run. Owned by its creator and used on the creator's thread.
class CORVANE_EXPORT KPluginChannelManager : public QObject
{
    Q_OBJECT

public:
    explicit KPluginChannelManager(QObject* parent = nullptr);
    ~KPluginChannelManager() override;

    // Starts to use the channel. Returns false if the user's settings disable it.
    bool init();
    // Stops receiving new data. The data that is already known stays available.
    void deinit();
    // Lets this program take part in requesting data from the servers, if it is one of those that may.
    void allowRequesting();

    // Calls `slot`, as written by SLOT(), when the data has changed. The slot has no parameters.
    void addDataChangedWatch(QObject* receiver, const QString& slot);
    // Calls `slot`, as written by SLOT(), when a request of any program has ended. The slot has no parameters
    // or those of requestFinished().
    void addRequestFinishedWatch(QObject* receiver, const QString& slot);

    // Reads one value. `key` is "program.plugin.key". If there is no such value, returns false and leaves
    // `value` unchanged.
    bool getData(const QString& key, QString& value);
    // Reads all values of a plug-in. `key` is "program.plugin". If there is no such plug-in, returns false
    // and leaves `values` unchanged.
    bool getData(const QString& key, QMap<QString, QString>& values);
    bool getHostList(QStringList& hosts);
    bool getPluginNameList(const QString& host, QStringList& names);
    bool hasData() const;

Q_SIGNALS:
    void dataChanged();
    // Emitted when a request of any program has ended. `serial` increases with each request.
    void requestFinished(qint64 serial, bool succeeded);

private:
    void startWorker();
    void onDispatch(const KPluginChannelData& data);
    void onRequestFinished(qint64 serial, bool succeeded);
    bool readCachedData();

    struct Private;
    const std::unique_ptr<Private> d;
};
