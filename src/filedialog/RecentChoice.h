#pragma once

#include <QString>

// The recent file that a person has chosen.
struct RecentChoice
{
    QString name;
    int locationKind = 0; // 1: its copy here may be out of date
    QString localPath;    // empty for files that are only in the cloud
    QString cloudFileId;
    QString groupId;
    QString type; // a program of the suite, or a kind of online document
    int flags = 0;
    bool hasOnlinePreview = false;
    QString category;
    QString subCategory;
};

// The dialog's list of recent files, as its rules see it.
class IRecentChoices
{
public:
    virtual ~IRecentChoices() = default;

    // False when nothing is chosen.
    virtual bool selectedRecord(RecentChoice& choice) const = 0;
    // Both come back to the dialog when the file is there.
    virtual void downloadSelected() = 0;
    virtual void openSelected() = 0;
};
