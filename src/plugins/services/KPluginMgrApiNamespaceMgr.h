#pragma once

#include <QMap>
#include <QObject>
#include <QStringList>

// The name spaces that each plug-in says its pages' functions have. The plug-in manager owns it; its thread
// only.
class KPluginMgrApiNamespaceMgr : public QObject
{
public:
    using QObject::QObject;

    // Names with ";" between them, in place of the plug-in's earlier ones.
    void addApiNamespaceList(const QString& pluginName, const QString& namespaces)
    {
        m_namespaces[pluginName] = namespaces.split(';');
    }
    void getApiNamespaceList(QMap<QString, QStringList>& namespaces) const { namespaces = m_namespaces; }

private:
    QMap<QString, QStringList> m_namespaces;
};
