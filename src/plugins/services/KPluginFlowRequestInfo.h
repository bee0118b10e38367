#pragma once

#include <QStringList>

// Which package of which plug-in is about to be downloaded, and for whom.
struct KPluginFlowRequestInfo
{
    bool isManual = false; // the user waits for it
    bool hasOldPlugin = false;
    QStringList userTypes;
    QString customDistSrc;
    QString packageSize; // may be empty, like the next but two
    QString packageUrl;
    QString name;
    QString version;
    QString diffVersion;
    QString host;
    QString mode;
    QString accountId;
};
