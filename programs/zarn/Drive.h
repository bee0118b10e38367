#pragma once

#include <QString>
#include <QVector>

class QFileInfo;

// The cloud files of the signed-in user. They are in local folders: one for the user's own files, and one for
// each company to which the user belongs.

struct DriveCompany
{
    QString id;
    QString name;
    QString folder; // the company's name when its folder was created
};

// A file or folder in the cloud. Each file belongs to a group. In a company, each topmost folder is a group;
// the user's own files are one group.
struct DriveItem
{
    bool isPersonal() const { return companyId == "0"; }

    QString path;      // empty if the item isn't in the drive
    QString cloudPath; // relative to the root
    QString fileId;
    QString companyId;
    QString groupId;
    QString groupName;
};

namespace drive {

// Creates the folders that users expect.
void prepare();

// Returns the company of the current account, and other accounts' companies whose folders contain files.
QVector<DriveCompany> companies();
// Returns the folder with the company's own documents.
DriveItem companyDocuments(const QString& companyId);

// Returns one of the user's own files by its path relative to their root. An empty path returns the root. If
// the path leads out of the root, the result's path is empty.
DriveItem personalItem(const QString& cloudPath);
DriveItem itemAt(const QString& path);
DriveItem itemOf(const QString& fileId);
// Returns the folder with the newest version of a file, under the file's name. Earlier versions of the
// service let programs open copies. If the user has changed such a copy, it is moved into the cloud first. If
// that fails, returns the copy's folder.
QString folderToOpen(const DriveItem& file);
// Returns the name of the folder in the user's cache that can contain a copy of a file.
QString copyFolderName(const QString& fileId);
// Returns whether the user has changed the copy since it was made. Such changes exist only in the copy.
bool isEdited(const QFileInfo& copy);
// Deletes the copies in a folder of the cache, but not their mark: a program that still has a copy open can
// save it there again.
bool removeCopies(const QString& folder);
// Returns the visible folders in which nothing can be saved.
QVector<DriveItem> roots();

} // namespace drive
