#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QReadWriteLock>
#include <QString>

// Which folders plug-ins show pages' files from, where that isn't the one they were installed with.
class IKJSLocalUrlConfigMgr
{
public:
    virtual ~IKJSLocalUrlConfigMgr() = default;
    virtual void setPluginResourcePath(const QString& pluginName, const QString& folder) = 0;
};

// May be used from any thread.
class KJSLocalUrlConfigMgr : public IKJSLocalUrlConfigMgr
{
public:
    static KJSLocalUrlConfigMgr& instance();

    void setPluginResourcePath(const QString& pluginName, const QString& folder) override;
    // Empty when none was set.
    QString pluginResourcePath(const QString& pluginName) const;

private:
    mutable QReadWriteLock m_lock;
    QHash<QString, QString> m_folders;
};

namespace corvane {

CORVANE_EXPORT IKJSLocalUrlConfigMgr* GetLocalUrlConfigMgr();

} // namespace corvane
