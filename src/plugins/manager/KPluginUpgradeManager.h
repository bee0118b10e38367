#pragma once

#include "platform/Export.h"

#include <QObject>

class IKPluginMgr;
class KPlugin;

// Finds versions of plug-ins that have been published since the program started. Owned by the plug-in
// manager.
class CORVANE_EXPORT KPluginUpgradeManager : public QObject
{
    Q_OBJECT

public:
    explicit KPluginUpgradeManager(IKPluginMgr* manager);

    // Starts to read the plug-in lists again. Emits reloadFinished() when that has ended.
    void reload();
    // Returns the newest version, or null if there is no new one.
    KPlugin* getUpgradedPlugin(const QString& name);

Q_SIGNALS:
    void reloadFinished();
    // Emitted when another version of a plug-in has been added. isFirst is true if it is the first one
    // besides the current version.
    void upgradePluginFinished(const QString& name, bool isFirst);

private:
    IKPluginMgr* const m_manager;
};
