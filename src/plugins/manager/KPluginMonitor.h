#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class KPlugin;
class KPluginManager;

// Loads one plug-in as soon as the lists are there, and tells when it is ready. On the manager's thread.
class CORVANE_EXPORT KPluginMonitor : public QObject
{
    Q_OBJECT

public:
    KPluginMonitor(QObject* parent, KPluginManager* manager, const QString& pluginName);
    // For who needs the plug-in and doesn't wait for it.
    static void loadOnceListed(QObject* parent, const QString& pluginName);

    // Any but 0: the user waits for it.
    void setLoadMode(uint mode);
    void setDeleteOnFinished(bool on);
    // The outcome never comes from within this call. With onlyLocal nothing is downloaded.
    void execute(bool onlyLocal);

    // Null before the lists are there.
    KPlugin* getPlugin() const;
    // Empty until it has been loaded.
    QString getPluginPath() const { return m_pluginPath; }

Q_SIGNALS:
    // Also for later loads of the plug-in, whoever starts them.
    void loadFinished(bool ok);
    void loadProgress(qint64 total, qint64 received);

private Q_SLOTS:
    void onPluginMgrLoaded();
    void onPluginLoadSuccess();
    void onPluginLoadFailed();

private:
    const QPointer<KPluginManager> m_manager;
    const QString m_pluginName;
    QString m_pluginPath;
    bool m_isOnlyLocal = false;
    uint m_loadMode = 0;
};
