#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QObject>

// The state of a plug-in while it is being loaded, for the plug-in itself and for add-ons that take over its
// download. They read the properties by name, so they need none of the library's headers. Owned and updated
// by the plug-in.
class CORVANE_EXPORT KPluginContext : public QObject
{
    Q_OBJECT
    Q_PROPERTY(bool notDownloadRemote READ notDownloadRemote)
    Q_PROPERTY(bool touchByManual READ touchByManual)
    Q_PROPERTY(bool onlinePlugin READ onlinePlugin)
    Q_PROPERTY(bool hasOldPlugin READ hasOldPlugin)
    Q_PROPERTY(bool needUpgrade READ needUpgrade)
    Q_PROPERTY(bool pluginSpecifyFlowControl READ pluginSpecifyFlowControl)
    Q_PROPERTY(bool useDiffUpdate READ useDiffUpdate)
    Q_PROPERTY(QString upgradePath READ upgradePath)
    Q_PROPERTY(Attribute pluginAttr READ pluginAttr)

public:
    explicit KPluginContext(QObject* parent = nullptr);
    ~KPluginContext() override;

    bool notDownloadRemote() const { return m_notDownloadRemote; }
    void setNotDownloadRemote(bool value) { m_notDownloadRemote = value; }
    bool touchByManual() const { return m_touchByManual; }
    void setTouchByManual(bool value) { m_touchByManual = value; }
    bool onlinePlugin() const { return m_onlinePlugin; }
    void setOnlinePlugin(bool value) { m_onlinePlugin = value; }
    bool hasOldPlugin() const { return m_hasOldPlugin; }
    void setHasOldPlugin(bool value) { m_hasOldPlugin = value; }
    bool needUpgrade() const { return m_needUpgrade; }
    void setNeedUpgrade(bool value) { m_needUpgrade = value; }
    bool pluginSpecifyFlowControl() const { return m_pluginSpecifyFlowControl; }
    void setPluginSpecifyFlowControl(bool value) { m_pluginSpecifyFlowControl = value; }
    bool useDiffUpdate() const { return m_useDiffUpdate; }
    void setUseDiffUpdate(bool value) { m_useDiffUpdate = value; }
    QString upgradePath() const { return m_upgradePath; }
    void setUpgradePath(const QString& value) { m_upgradePath = value; }
    Attribute pluginAttr() const { return m_pluginAttr; }
    void setPluginAttr(const Attribute& value) { m_pluginAttr = value; }

private:
    bool m_notDownloadRemote = false;
    bool m_touchByManual = false;
    bool m_onlinePlugin = false;
    bool m_hasOldPlugin = false;
    bool m_needUpgrade = false;
    bool m_pluginSpecifyFlowControl = false;
    bool m_useDiffUpdate = false;
    QString m_upgradePath;
    Attribute m_pluginAttr;
};
