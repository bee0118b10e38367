#pragma once

#include "platform/Export.h"

#include <QStringList>

#include <functional>

class QObject;
class QWidget;

enum class FolderState { Open, Missing, Forbidden, Silent };

// Returns whether the user can open the folder, or why not. Returns Missing for an empty path. Waits 3
// seconds at most, because a network drive may never answer.
FolderState folderState(const QString& folder);
// Returns whether the dialog can start in a folder of that state. A silent drive can be a sleeping disk.
bool isUsable(FolderState state);
// Returns whether the path's drive answers within 3 seconds. The path needn't exist.
CORVANE_TEST_EXPORT bool answersInTime(const QString& path);
// Returns whether the folder exists and the user can open it. Returns false for an empty path.
CORVANE_TEST_EXPORT bool canLookInto(const QString& folder);
// Returns the folders that exist, in the same order. A folder whose drive doesn't answer may exist, so it is
// included.
QStringList existingFolders(const QStringList& folders);
// Returns the folders like existingFolders(), but without waiting for slow drives. If the drive of a returned
// folder answers later that the folder doesn't exist, calls missing in the context's thread.
QStringList probableFolders(const QStringList& folders, QObject* context,
                            const std::function<void(const QString& folder)>& missing);
// Returns the index of the first folder that exists and whose drive answers, or -1.
int indexOfExisting(const QStringList& folders);
// Calls answered in the context's thread when the path's drive answers, however long that takes.
void whenDriveAnswers(const QString& path, QObject* context, std::function<void()> answered);
// Waits until the path's drive answers. After 3 seconds, shows a message over the window with which the user
// can stop waiting. Returns false in that case.
bool awaitDrive(const QString& path, QWidget* window);
