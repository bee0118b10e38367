#pragma once

#include "platform/Export.h"

#include <QStringList>

class KFileDialogEx;

// What a file dialog notes for later ones: where its user was, and where documents were saved. Doesn't own
// the dialog.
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
    // Returns whether new documents start in the cloud today.
    static bool isCloudNewSaveDue();
    // Returns whether this process has saved a document.
    static bool hasSaved();

public: // After the choice
    // Notes the chosen place, while the window lives.
    void saveRecordSettings() const;
    // Notes whether the cloud's page is shown, while the window lives.
    void saveDefaultMainPageIndex() const;
    static void saveLastFolder(const QString& folder);
    // Notes where documents were saved. An empty folder stands for the cloud. Returns false and notes nothing
    // if the dialog didn't save a document, or the product doesn't want it.
    bool saveLastSaveFolder(const QString& folder, const QStringList& documents) const;
    // Notes for the cloud service whether the user wants the document in the cloud, too.
    static void saveCloudSync(const QString& document, bool isWanted);
    // Notes that a document was saved today.
    static void noteSaving();

private:
    const KFileDialogEx& m_dialog;
};
