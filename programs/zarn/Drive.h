#pragma once

#include <QString>
#include <QVector>

// The cloud files of the user who is signed in. They are in folders of this computer: one for the user's own
// files, and one for each company that the user belongs to.

struct DriveCompany
{
    QString id;
    QString name;
};

// A file or folder of the cloud. Files belong to groups, which are the top folders of a company. The user's
// own files are one group.
struct DriveItem
{
    bool isPersonal() const { return companyId == "0"; }

    QString path;      // empty if the item doesn't exist
    QString cloudPath; // relative to the root
    QString fileId;
    QString companyId;
    QString groupId;
    QString groupName;
};

namespace drive {

// Creates the folders that every drive contains.
void prepare();

QVector<DriveCompany> companies();
// Returns the folder with the company's own documents.
DriveItem companyDocuments(const QString& companyId);

// Returns an item of the user's own files. cloudPath is relative to their root and empty for the root itself.
// If the item would be outside, its path is empty.
DriveItem personalItem(const QString& cloudPath);
DriveItem itemAt(const QString& path);
DriveItem itemOf(const QString& fileId);
// Returns the name of the folder in the user's cache that has the copy of a file.
QString copyFolderName(const QString& fileId);
// Returns the folders that the user can see but not save in.
QVector<DriveItem> roots();

} // namespace drive
