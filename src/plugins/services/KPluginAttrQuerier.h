#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QMap>
#include <QObject>
#include <QPointer>

class KAttrSharedMemory;
class KPlugin;
class KPluginListParser;

// Finds the records of the plug-ins of any program of the suite. Searches first the records that the program
// publishes while it runs, then its plug-in list, if the plug-in has a copy on this machine, and then the
// plug-in channel. Publishes the records of this program. Owned by the list parser.
class CORVANE_EXPORT KPluginAttrQuerier : public QObject
{
    Q_OBJECT

public:
    explicit KPluginAttrQuerier(QObject* parent);
    ~KPluginAttrQuerier() override;

    // Reads the record of a plug-in. Sets `folder` if the plug-in has a copy on this machine.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder = nullptr);
    bool getPluginAttribute(const QString& host, const QString& name, Attribute& attribute);
    void watchPluginLoad(KPlugin* plugin);

    // Logs the message if the user's settings enable this log.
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

    QMap<QString, QMap<QString, Attribute>> m_lists; // keyed by program
    KAttrSharedMemory* const m_memory;
    const QPointer<KPluginListParser> m_parser;
};
