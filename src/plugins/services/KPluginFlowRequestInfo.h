#pragma once

#include <QStringList>

// The package that is about to be downloaded, and the users that it is for.
struct KPluginFlowRequestInfo
{
    bool isManual = false; // whether the user waits for the plug-in
    bool hasOldPlugin = false;
    QStringList userTypes;
    QString customDistSrc;
    QString packageSize; // may be empty, like diffVersion
    QString packageUrl;
    QString name;
    QString version;
    QString diffVersion;
    QString host;
    QString mode;
    QString accountId;
};
