#pragma once

#include "platform/Export.h"

#include <QStringList>

// Drives of the network may never answer, and whoever asks them waits as long. These functions wait three
// seconds at most.

enum class FolderState { Open, Missing, Forbidden, Silent };

// Returns whether the user can look into the folder, or why not. An empty path is missing.
FolderState folderState(const QString& folder);
// Returns whether the path's drive answers, whether or not the path exists.
CORVANE_TEST_EXPORT bool answersInTime(const QString& path);
// Returns whether the folder exists and the user may look into it. An empty path is none.
CORVANE_TEST_EXPORT bool canLookInto(const QString& folder);
// Returns those of the folders that exist, in their order.
QStringList existingFolders(const QStringList& folders);
// Returns the index of the first folder that exists, or -1.
int indexOfExisting(const QStringList& folders);
