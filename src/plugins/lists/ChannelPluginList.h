#pragma once

#include <QObject>

#include <memory>

struct Attribute;

// The plug-ins of this program that come over the plug-in channel. The list parser owns it.
class ChannelPluginList : public QObject
{
    Q_OBJECT

public:
    explicit ChannelPluginList(QObject* parent = nullptr);
    ~ChannelPluginList() override;

    // What is known from before is listed now. Otherwise the channel has some time to bring something.
    void start();
    // The program takes its turn in asking the servers.
    void request();
    void stop();
    // Whether the channel has had its turn.
    bool isReady() const;

    // False when the channel has no such plug-in for that program.
    bool getChannelPluginAttr(const QString& host, const QString& name, Attribute& record);
    // Those that it has.
    QList<Attribute> getChannelPluginAttrList(const QString& host, const QStringList& names);
    // What the newest list says of a plug-in of this program.
    bool getData(const QString& name, const QString& key, QString& value);

Q_SIGNALS:
    // All that there is now. The first list comes before ready().
    void listed(const QList<Attribute>& records);
    // Once.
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
