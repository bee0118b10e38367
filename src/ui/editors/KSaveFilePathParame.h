#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

// Where a file is to be saved, as a KSaveLocationComboBox keeps it.
struct CORVANE_EXPORT KSaveFilePathParame
{
    enum PathType { BesideSource, LocalFolder, CloudFolder };

    // Keeps what the user chose last of the file's name and the dialog's answer.
    void reset();
    void setCloudDirPath(const QString& path);
    void setCloudFilename(const QString& name);
    void setLocalMachineDirPath(const QString& path);
    void setOutputParam(const QMap<QString, QString>& output);

    int savePathType = BesideSource;
    bool isCloudPath = false;
    QString cloudDirPath;
    QString cloudFilename;
    QString localMachineDirPath;        // with native separators
    QMap<QString, QString> outputParam; // all that the dialog said of a folder in the cloud
};
