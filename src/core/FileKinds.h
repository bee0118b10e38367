#pragma once

#include "platform/Export.h"

#include <QStringList>

// Functions about the suite's programs for files, and about how file sizes and cloud paths are shown.
namespace corvane {

// Returns whether the path is in one of the current user's cloud folders.
CORVANE_EXPORT bool checkIsCloudFile(const QString& path);
// Returns whether the path is in a folder that is synchronised with the cloud.
CORVANE_EXPORT bool checkIsSyncFolderFile(const QString& path);

// Which of the user's cloud folders to list.
enum class CloudFolders { All, KeptInStep };
// Returns cloud folders. Must be thread-safe.
using CloudFolderList = QStringList (*)(CloudFolders which);
// Sets the function that lists cloud folders. Called by the cloud service, because this layer doesn't know
// the service.
void setCloudFolderList(CloudFolderList list);

// Returns whether a program opens files with the suffix: "vek", "plix", "vorn", "pdf", "flow", "mind", "ofd",
// or "zarn" for any of them.
CORVANE_EXPORT bool checkIsVekDiviveSupport(const QString& appType, const QString& suffix);

// Returns whether the suite opens files with the suffix online.
using OnlineFileTypeTest = bool (*)(const QString& suffix);
// Sets the function for file types that are opened online. Called by the higher layer that knows them.
void setOnlineFileTypes(OnlineFileTypeTest isOnline);

// Returns the program that opens files with the suffix by default: "vek", "vorn", "plix" or an empty string.
CORVANE_EXPORT QString getAppNameBySuffix(const QString& suffix);

// Returns "1.5M" or, if longUnit is set, "1.5 MB". Removes trailing zeros of decimals unless keepZeros is
// set.
CORVANE_EXPORT QString convertSpaceSizeToString(quint64 size, bool longUnit, bool keepZeros);

// Converts a cloud path from its displayed form to that of the user's cloud documents, and sets `info` to its
// additional information.
CORVANE_EXPORT void transCloudInfo(QString& path, QString& info);

} // namespace corvane
