/*
 * Keeps the cloud folder and the local folder mutually exclusive: setting one clears the other and
 * switches isCloudPath, while savePathType is left to the caller.
 */
#include "ui/editors/KSaveFilePathParame.h"

#include <QDir>

void KSaveFilePathParame::reset()
{
    savePathType = BesideSource;
    isCloudPath = false;
    cloudDirPath.clear();
    localMachineDirPath.clear();
}

void KSaveFilePathParame::setCloudDirPath(const QString& path)
{
    isCloudPath = true;
    localMachineDirPath.clear();
    cloudDirPath = path;
    // Callers must set the file name after the folder, or it is lost here.
    cloudFilename.clear();
}

void KSaveFilePathParame::setCloudFilename(const QString& name)
{
    cloudFilename = name;
}

void KSaveFilePathParame::setLocalMachineDirPath(const QString& path)
{
    isCloudPath = false;
    localMachineDirPath = QDir::toNativeSeparators(path);
    cloudDirPath.clear();
}

void KSaveFilePathParame::setOutputParam(const QMap<QString, QString>& output)
{
    outputParam = output;
}
