#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

#include <mutex>

// What the pages of plug-ins that came with the installation may do: one enciphered file has it for all of
// them. It is read once, at the first question. Any thread may ask.
class CORVANE_EXPORT KSetupPluginAuthInfoParser
{
public:
    static KSetupPluginAuthInfoParser& instance();

    // The plug-in's auth_info document; empty when there is none.
    QString getAuthInfo(const QString& pluginName);

private:
    void doInit();

    std::once_flag m_inited;
    QMap<QString, QString> m_authInfos;
};
