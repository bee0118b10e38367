#pragma once

#include <QString>

// Where the cloud service may keep files, and what is there. Paths have no separator at their end.
namespace KCachePathMakerHelper {

// Whether the folder can be written. It is created for that, with its missing parents, and stays.
bool checkPathWritable(const QString& path);
// Whether nothing lies in it, or it isn't there. A folder that can't be read may hold anything.
bool isEmptyFolder(const QString& path);
// False only when the system says that nothing is there.
bool pathExists(const QString& path);
QString parentFolder(const QString& path);
// The name, or the first of "name_1", "name_2" and so on that the folder doesn't have yet.
QString uniqueChildName(const QString& folder, const QString& name);

QString homeFolder();
// Where the service keeps its own files of this machine, and those that follow the user.
QString localFileCacheRoot();
QString roamingFileCacheRoot();
// Where people find their cloud files: in the home folder if possible, else among the service's own. An
// administrator may have chosen another folder, which is empty when there is none or it can't be written.
QString defaultCloudFilesRoot();
QString configuredCloudFilesRoot();
QString companySyncFolder(const QString& userId, const QString& userName);
QString defaultSyncFolder(const QString& userId);

// In the log of everything that decides about these folders.
void writeLog(const char* function, const QString& message, int line = __builtin_LINE());

} // namespace KCachePathMakerHelper
