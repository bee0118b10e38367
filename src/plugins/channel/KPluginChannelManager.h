#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

#include <memory>

struct KPluginChannelData;

// The plug-in channel: which plug-ins the maker publishes for each program of the suite, with how they are
// configured. All programs have the list that one of them fetched last, at once when they start, and hear of
// a newer one while they run. Owned by who asks, on its thread.
class CORVANE_EXPORT KPluginChannelManager : public QObject
{
    Q_OBJECT

public:
    explicit KPluginChannelManager(QObject* parent = nullptr);
    ~KPluginChannelManager() override;

    // False where the user's settings switch the channel off.
    bool init();
    // What is known stays; nothing new comes.
    void deinit();
    // From now on the program takes its turn in asking the servers, if it is one that does.
    void allowRequesting();

    // The slot as SLOT() writes it, without arguments or as slot(qint64, bool): a number that grows with each
    // request of any program, and whether it succeeded.
    void addDataChangedWatch(QObject* receiver, const QString& slot);
    void addRequestFinishedWatch(QObject* receiver, const QString& slot);

    // False when there is nothing of that name, and what was there before stays.
    // "program.plugin.key"
    bool getData(const QString& key, QString& value);
    // "program.plugin"
    bool getData(const QString& key, QMap<QString, QString>& values);
    bool getHostList(QStringList& hosts);
    bool getPluginNameList(const QString& host, QStringList& names);
    bool hasData() const;

Q_SIGNALS:
    void dataChanged();
    void requestFinished(qint64 serial, bool succeeded);

private:
    void startWorker();
    void onDispatch(const KPluginChannelData& data);
    void onRequestFinished(qint64 serial, bool succeeded);
    bool readCachedData();

    struct Private;
    const std::unique_ptr<Private> d;
};
