#pragma once

#include <QObject>

#include <memory>

struct Attribute;

// The plug-ins of this program that are published through the plug-in channel. Owned by the list parser.
class ChannelPluginList : public QObject
{
    Q_OBJECT

public:
    explicit ChannelPluginList(QObject* parent = nullptr);
    ~ChannelPluginList() override;

    // Starts with the plug-ins that are already known. If there are none, waits a while for the channel to
    // provide some.
    void start();
    // Lets this program take part in requesting data from the servers.
    void request();
    void stop();
    // Returns whether ready() has been emitted.
    bool isReady() const;

    // Copies the channel's record of a plug-in to `record`. Returns false if the channel has no such plug-in
    // for the program.
    bool getChannelPluginAttr(const QString& host, const QString& name, Attribute& record);
    // Returns the records of those plug-ins that the channel has.
    QList<Attribute> getChannelPluginAttrList(const QString& host, const QStringList& names);
    // Reads a value of a plug-in of this program from the newest data.
    bool getData(const QString& name, const QString& key, QString& value);

Q_SIGNALS:
    // Emitted with all current records. The first time is before ready().
    void listed(const QList<Attribute>& records);
    // Emitted once, when the first data is available or the channel has been given enough time.
    void ready();

private:
    void onDataChanged();
    void onRequestFinish(qint64 serial, bool succeeded);
    void onTimeout();
    void list();
    void finish();

    struct Private;
    const std::unique_ptr<Private> d;
};
