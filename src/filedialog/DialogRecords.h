#pragma once

#include "platform/Export.h"

#include <QStringList>

class KFileDialogEx;

// Stores for later file dialogs which place was chosen and where documents were saved. Doesn't own the
// dialog.
class CORVANE_TEST_EXPORT DialogRecords
{
public:
    explicit DialogRecords(const KFileDialogEx& dialog);

public: // Before the dialog is shown
    // Returns the place with which the dialog starts, or 0 if it starts in a folder.
    int lastRecordItem() const;
    // Returns whether the dialog may start where the last one ended.
    bool isLastRecordEnabled() const;
    // Returns the folder in which the program's last dialog ended, or an empty string.
    static QString lastFolder();
    // Returns the folder in which the last document was saved, or an empty string for the cloud.
    static QString lastSaveFolder();
    // Returns whether the program's last dialog ended on the cloud's page.
    static bool wasLastInCloud();
    // Returns whether the dialog for saving a new document starts in the cloud. It never does after the first
    // document of the day has been saved.
    static bool isCloudNewSaveDue();
    // Returns whether this process has saved a document.
    static bool hasSaved();

public: // After the choice
    // Stores the chosen place. Call while the window exists.
    void saveRecordSettings() const;
    // Stores whether the cloud's page is shown. Call while the window exists.
    void saveDefaultMainPageIndex() const;
    static void saveLastFolder(const QString& folder);
    // Stores where documents were saved. An empty folder stands for the cloud. If the dialog didn't save a
    // document or the product has no such record, returns false and stores nothing.
    bool saveLastSaveFolder(const QString& folder, const QStringList& documents) const;
    // Stores for the cloud service whether the document is to be in the cloud, too.
    static void saveCloudSync(const QString& document, bool isWanted);
    // Stores whether the user belongs to a company.
    static void saveCompanyMembership(bool isMember);
    // Returns whether the user belonged to no company when the cloud service last listed them.
    static bool hadNoCompany();
    // Stores that a document was saved today.
    static void noteSaving();

private:
    const KFileDialogEx& m_dialog;
};
