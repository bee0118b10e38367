#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QReadWriteLock>
#include <QString>

// The folders from which plug-ins serve their pages' files, if they aren't the plug-ins' own folders.
class IKJSLocalUrlConfigMgr
{
public:
    virtual ~IKJSLocalUrlConfigMgr() = default;
    virtual void setPluginResourcePath(const QString& pluginName, const QString& folder) = 0;
};

// The folders that IKJSLocalUrlConfigMgr describes. Thread-safe.
class KJSLocalUrlConfigMgr : public IKJSLocalUrlConfigMgr
{
public:
    static KJSLocalUrlConfigMgr& instance();

    void setPluginResourcePath(const QString& pluginName, const QString& folder) override;
    // Returns the folder that was set for the plug-in, or an empty string if none was.
    QString pluginResourcePath(const QString& pluginName) const;

private:
    mutable QReadWriteLock m_lock;
    QHash<QString, QString> m_folders;
};

namespace corvane {

CORVANE_EXPORT IKJSLocalUrlConfigMgr* GetLocalUrlConfigMgr();

} // namespace corvane
