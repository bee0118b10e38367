#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QMap>
#include <QObject>
#include <QPointer>

class KAttrSharedMemory;
class KPlugin;
class KPluginListParser;

// What the plug-ins of any program of the suite are: as the program publishes it while it runs, else from its
// list of plug-ins, as far as they are on this machine, else from the plug-in channel. Publishes those of
// this program. The list parser owns it.
class CORVANE_EXPORT KPluginAttrQuerier : public QObject
{
    Q_OBJECT

public:
    explicit KPluginAttrQuerier(QObject* parent);
    ~KPluginAttrQuerier() override;

    // The folder is filled when the plug-in has one here.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder = nullptr);
    bool getPluginAttribute(const QString& host, const QString& name, Attribute& attribute);
    void watchPluginLoad(KPlugin* plugin);

    // Only where the user's settings want it.
    static void log(const QString& message);

public Q_SLOTS:
    void term();

private Q_SLOTS:
    void onPluginLoadedSucceed();
    void onPluginRunCompleted(const QString& name);
    void onPluginRunSucceed(const QString& name);

private:
    bool loadHostPlgList(const QString& host);
    static bool checkPluginExistence(Attribute& attribute);
    void postPluginAttr(const KPlugin& plugin, int state);
    void postPluginAttrByName(const QString& name, int state);

    QMap<QString, QMap<QString, Attribute>> m_lists; // of the hosts that were read
    KAttrSharedMemory* const m_memory;
    const QPointer<KPluginListParser> m_parser;
};
