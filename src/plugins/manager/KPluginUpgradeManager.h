#pragma once

#include "platform/Export.h"

#include <QObject>

class IKPluginMgr;
class KPlugin;

// New versions of plug-ins that come while a program runs. The plug-in manager owns it.
class CORVANE_EXPORT KPluginUpgradeManager : public QObject
{
    Q_OBJECT

public:
    explicit KPluginUpgradeManager(IKPluginMgr* manager);

    void reload();
    // The newest, or null.
    KPlugin* getUpgradedPlugin(const QString& name);

Q_SIGNALS:
    void reloadFinished();
    void upgradePluginFinished(const QString& name, bool isFirst);

private:
    IKPluginMgr* const m_manager;
};
