#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

#include <mutex>

// Reads the permissions of the pages of plug-ins that were installed with the suite. They are in one
// encrypted file, which is read when it is first needed. Thread-safe.
class CORVANE_EXPORT KSetupPluginAuthInfoParser
{
public:
    static KSetupPluginAuthInfoParser& instance();

    // Returns the plug-in's auth_info document, or an empty string if there is none.
    QString getAuthInfo(const QString& pluginName);

private:
    void doInit();

    std::once_flag m_inited;
    QMap<QString, QString> m_authInfos;
};
