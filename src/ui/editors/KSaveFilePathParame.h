#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

// The place that was chosen in a KSaveLocationComboBox.
struct CORVANE_EXPORT KSaveFilePathParame
{
    enum PathType { BesideSource, LocalFolder, CloudFolder };

    // Resets the place. Leaves cloudFilename and outputParam unchanged.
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
    QMap<QString, QString> outputParam; // what the file dialog returned for a cloud folder
};
