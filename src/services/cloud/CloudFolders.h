#pragma once

#include <QString>

// Finds and checks the folders in which the cloud service stores files. Paths have no separator at the end.
namespace KCachePathMakerHelper {

// Creates a folder and its parents if they are missing, and returns whether it exists. All users can create
// folders in the one that an administrator has configured, but nobody can read another user's.
bool makeCloudFolder(const QString& path);
// Returns whether the folder is writable, or its disk is full. Creates it and its parents if they are
// missing.
bool checkPathWritable(const QString& path);
// Returns whether the folder is empty or doesn't exist. Returns false if it can't be read.
bool isEmptyFolder(const QString& path);
// Returns false only if the system reports that the path doesn't exist.
bool pathExists(const QString& path);
QString parentFolder(const QString& path);
// Returns `name`, or the first of "name_1", "name_2" and so on that doesn't exist in `folder`.
QString uniqueChildName(const QString& folder, const QString& name);

QString homeFolder();
// Returns the folder for the service's own files on this machine.
QString localFileCacheRoot();
// Returns the folder for the service's own files that follow the user to other machines.
QString roamingFileCacheRoot();
// Returns the folder in which users find their cloud files: in the home folder if possible, or else among the
// service's own files.
QString defaultCloudFilesRoot();
// Returns the folder for cloud files that an administrator has configured, or an empty string if there is
// none. The folder's drive can be missing.
QString configuredCloudFilesPath();
// Returns configuredCloudFilesPath(), or an empty string if that folder isn't writable.
QString configuredCloudFilesRoot();
QString companySyncFolder(const QString& userId, const QString& userName);
QString defaultSyncFolder(const QString& userId);

// Writes a line about the cloud service's folders to the log.
void writeLog(const char* function, const QString& message, int line = __builtin_LINE());

} // namespace KCachePathMakerHelper
