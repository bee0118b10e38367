#pragma once

#include <QString>
#include <QVector>

// The cloud files of the user who is signed in, which lie in folders of this machine: the user's own, and one
// for each company that the user belongs to.

struct DriveCompany
{
    QString id;
    QString name;
};

// A file or folder there. Files belong to groups, which are the topmost folders of companies; the user's own
// files are one group.
struct DriveItem
{
    bool isPersonal() const { return companyId == "0"; }

    QString path;      // empty for what isn't in the drive
    QString cloudPath; // from the root on
    QString fileId;
    QString companyId;
    QString groupId;
    QString groupName;
};

namespace drive {

// Makes the folders that people expect.
void prepare();

QVector<DriveCompany> companies();
// The folder of the company's own documents.
DriveItem companyDocuments(const QString& companyId);

// In the user's own files, by its path from their root on; empty for the root. Its path is empty when it
// would lie elsewhere.
DriveItem personalItem(const QString& cloudPath);
DriveItem itemAt(const QString& path);
DriveItem itemOf(const QString& fileId);
// Returns the name of the folder in the user's cache that has the copy of a file.
QString copyFolderName(const QString& fileId);
// Where nothing can be saved, though people see it.
QVector<DriveItem> roots();

} // namespace drive
