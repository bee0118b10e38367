#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class KPlugin;
class KPluginManager;

// Loads one plug-in as soon as the plug-in lists have been read, and reports the result. Use on the plug-in
// manager's thread.
class CORVANE_EXPORT KPluginMonitor : public QObject
{
    Q_OBJECT

public:
    KPluginMonitor(QObject* parent, KPluginManager* manager, const QString& pluginName);
    // Loads a plug-in for a caller that doesn't wait for the result.
    static void loadOnceListed(QObject* parent, const QString& pluginName);

    // Sets the mode of the load. Any value except 0 means that the user waits for the plug-in.
    void setLoadMode(uint mode);
    void setDeleteOnFinished(bool on);
    // Starts to load the plug-in. loadFinished() is never emitted before this call returns. With onlyLocal,
    // nothing is downloaded.
    void execute(bool onlyLocal);

    // Returns null until the plug-in lists have been read.
    KPlugin* getPlugin() const;
    // Returns the plug-in's folder, or an empty string until it has been loaded.
    QString getPluginPath() const { return m_pluginPath; }

Q_SIGNALS:
    // Emitted when the plug-in has been loaded or couldn't be. Also emitted for later loads by other callers.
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
