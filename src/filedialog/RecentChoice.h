#pragma once

#include <QString>

// The recent file that the user has chosen.
struct RecentChoice
{
    QString name;
    int locationKind = 0; // 1 if the file is in the cloud and on this machine
    QString localPath;    // empty if the file is only in the cloud
    QString cloudFileId;
    QString groupId;
    QString type; // a program of the suite, or a kind of online document
    int flags = 0;
    bool hasOnlinePreview = false;
    QString category;
    QString subCategory;
};

// The file dialog's list of recent files, as KFileDialogEx sees it.
class IRecentChoices
{
public:
    virtual ~IRecentChoices() = default;

    // Stores the chosen file in `choice`. If no file is chosen, returns false.
    virtual bool selectedRecord(RecentChoice& choice) const = 0;
    // Downloads the chosen file, and confirms the dialog when the file is available.
    virtual void downloadSelected() = 0;
    virtual void openSelected() = 0;
};
