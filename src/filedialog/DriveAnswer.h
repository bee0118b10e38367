#pragma once

#include <QStringList>

#include <functional>

class QObject;
class QWidget;

// The state of a folder. The dialog shows a silent folder when its drive answers, and until then the user can
// go elsewhere. Only opening and saving files wait.
enum class FolderState { Open, Missing, Forbidden, Silent };

// Returns whether the user can open the folder, or why not. Returns Silent if the folder's drive doesn't
// answer within 0.2 seconds, and Missing for an empty path.
FolderState folderState(const QString& folder);
// Returns whether the dialog can start in a folder of that state. A silent drive can be a sleeping disk.
bool isUsable(FolderState state);
// Calls `answered` in the context's thread when the folder's drive answers, however long that takes.
void whenFolderAnswers(const QString& folder, QObject* context, std::function<void(FolderState)> answered);
// Returns the folders that exist or whose drive is silent, in the same order. If such a drive answers later
// that the folder doesn't exist, calls `missing` in the context's thread.
QStringList probableFolders(const QStringList& folders, QObject* context,
                            const std::function<void(const QString& folder)>& missing);
// Waits until the path's drive answers. After a second, shows a message over the window with which the user
// can stop waiting. Returns false in that case. The path needn't exist.
bool awaitDrive(const QString& path, QWidget* window);
