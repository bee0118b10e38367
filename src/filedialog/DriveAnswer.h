#pragma once

#include "platform/Export.h"

#include <QStringList>

enum class FolderState { Open, Missing, Forbidden, Silent };

// Returns whether the user can open the folder, or why not. An empty path is missing. Waits 3 seconds at
// most, like all functions here: a network drive may never answer.
FolderState folderState(const QString& folder);
// Returns whether the path's drive answers within 3 seconds. The path needn't exist.
CORVANE_TEST_EXPORT bool answersInTime(const QString& path);
// Returns whether the folder exists and the user can open it. Returns false for an empty path.
CORVANE_TEST_EXPORT bool canLookInto(const QString& folder);
// Returns the folders that exist, in the same order.
QStringList existingFolders(const QStringList& folders);
// Returns the index of the first folder that exists, or -1.
int indexOfExisting(const QStringList& folders);
