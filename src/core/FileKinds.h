#pragma once

#include "platform/Export.h"

#include <QStringList>

// Which of the suite's programs takes a file, and how a file's size and cloud path are shown.
namespace corvane {

// Whether the path lies in one of the current user's cloud folders, or in one that is kept in step with the
// cloud.
CORVANE_EXPORT bool checkIsCloudFile(const QString& path);
CORVANE_EXPORT bool checkIsSyncFolderFile(const QString& path);

// The cloud service knows these folders: it registers who lists all of them, or only those that are kept in
// step, so that this floor needn't know the service. Any thread may ask.
enum class CloudFolders { All, KeptInStep };
using CloudFolderList = QStringList (*)(CloudFolders which);
void setCloudFolderList(CloudFolderList list);

// Whether a program opens files of the suffix: "vek", "plix", "vorn", "pdf", "flow", "mind", "ofd", or "zarn"
// for all of them.
CORVANE_EXPORT bool checkIsVekDiviveSupport(const QString& appType, const QString& suffix);

// Which files the suite opens online is known further up, where who knows it registers this.
using OnlineFileTypeTest = bool (*)(const QString& suffix);
void setOnlineFileTypes(OnlineFileTypeTest isOnline);

// The program that opens the suffix by itself: "vek", "vorn", "plix" or empty.
CORVANE_EXPORT QString getAppNameBySuffix(const QString& suffix);

// "1.5M", or "1.5 MB" with the long unit. Trailing zeros of decimals are dropped unless they are wanted.
CORVANE_EXPORT QString convertSpaceSizeToString(quint64 size, bool longUnit, bool keepZeros);

// Turns a cloud path as it is displayed into the one that the user's cloud documents know, with the
// information that belongs to it.
CORVANE_EXPORT void transCloudInfo(QString& path, QString& info);

} // namespace corvane
