#pragma once

#include <QMap>
#include <QObject>
#include <QStringList>

// Stores the namespaces that plug-ins declare for their functions for pages. Owned by the plug-in manager;
// use on its thread only.
class KPluginMgrApiNamespaceMgr : public QObject
{
public:
    using QObject::QObject;

    // Replaces the plug-in's namespaces. They are separated by ";".
    void addApiNamespaceList(const QString& pluginName, const QString& namespaces)
    {
        m_namespaces[pluginName] = namespaces.split(';');
    }
    void getApiNamespaceList(QMap<QString, QStringList>& namespaces) const { namespaces = m_namespaces; }

private:
    QMap<QString, QStringList> m_namespaces;
};
