/*
 * Lets a test run the logic of a KFileDialogEx without a window, a host program or a real list of
 * recent files. The face registers itself with the dialog, keeps in plain fields what the dialog
 * sets, and answers from those fields, so a test can prepare a state before a call and read the
 * outcome after it. Folder changes and confirmation go back into the dialog, so its own code
 * handles them.
 */
#pragma once

#include "filedialog/FileDialogFace.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/IPluginExControlBase.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/RecentChoice.h"

// A program whose team number 7 secures its documents. It can save encrypted documents itself.
struct FakeHost : public IFileDialogHostEx
{
    void onEncryptFile(int* result) override { *result = isEncrypting; }
    int pageCondition() override { return isSecuring; }
    // Answers 1 for every group; only the switch tells them apart. Group 7 gets true, group 8 gets
    // false.
    int queryPageState(qint64 groupId, SecuritySettings* settings) override
    {
        *settings = {{"switch_state", groupId == 7}};
        return 1;
    }
    int pageHasItem(const SecuritySettings&) override { return 0; }
    void refreshPage() override {}
    void notifyPage(const FileDialogTeam&) override {}
    int pageValue(const QString&) override { return 0; }
    int queryPage(const QString&) override { return 0; }

    bool isEncrypting = false;
    bool isSecuring = false;
};

// A program's cloud page that offers no other places.
struct Control : IPluginExControlBase
{
    IFileDialogCloudDisk* cloudDisk() override { return nullptr; }
    bool keepsNoLastRecord() override { return false; }
};

// A list of recent files with one file, which is selected.
struct Chosen : IRecentChoices
{
    bool selectedRecord(RecentChoice& record) const override
    {
        // The copy comes first, so the separate name replaces the one in choice. A test that sets
        // only choice.name gets an empty name back.
        record = choice;
        record.name = name;
        return true;
    }
    void downloadSelected() override { ++downloads; }
    void openSelected() override { ++openings; }

    RecentChoice choice;
    QString name;
    int downloads = 0;
    int openings = 0;
};

// A FileDialogFace without a window, which stores what the dialog sets.
class FakeFace : public FileDialogFace
{
public:
    explicit FakeFace(KFileDialogEx& owner)
        : dialog(owner)
    {
        dialog.setFace(this);
    }
    // Calls the dialog once more, so the dialog must outlive its face: declare it first.
    ~FakeFace() override { dialog.setFace(nullptr); }

    QWidget* widget() override { return nullptr; }
    DialogPlace currentPlace() const override { return place; }
    bool browseTo(const DialogPlace& wanted) override
    {
        // The place is stored before the dialog is told, so that currentPlace() already gives the
        // new one inside onFolderChange().
        place = wanted;
        dialog.onFolderChange();
        return true;
    }
    bool awaitDrive(const QString&) override { return true; }
    QStringList selectedPaths() const override { return selected; }
    QStringList namedPaths() const override { return {}; }
    QString folderToEnter() const override { return selectedFolder; }
    void setNameFilter(const QString&) override {}
    DialogPage currentPageKind() const override { return page; }
    void switchPage(DialogPage wanted) override { page = wanted; }
    int selectedNavigationId() const override { return navigationId; }
    void selectNavigationItem(int id) override { navigationId = id; }
    void updateNavigation() override {}
    void lockNavigation(int id) override { lockedId = id; }
    QString fileNameText() const override { return name; }
    void setFileNameText(const QString& text) override { name = text; }
    int fileTypeIndex() const override { return typeIndex; }
    // Descriptions and patterns alternate in the filters, so the description of type n is at 2n,
    // counted from 0. With "Texts|*.txt|All files|*.*" and index 1, value(2) is "All files". An
    // index past the end gives an empty text.
    QString fileTypeText() const override { return types.split('|').value(2 * typeIndex); }
    void setFileTypes(const QString& filters, int index) override
    {
        types = filters;
        typeIndex = index;
    }
    void updateNotice() override { ++noticeUpdates; }
    void removePathButton() override {}
    bool isAccountEncryptionChecked() const override { return false; }
    bool isCloudSyncChecked() const override { return false; }
    void setCloudSyncChecked(bool) override {}
    void confirm() override { dialog.acceptChoice(); }
    void cancel() override { end(false); }
    void showMessage(const QString& text, const QString&) override { messages.append(text); }
    bool askToReplace(const QString& name) override
    {
        // The parameter hides the field of the same name, so this records the file asked about,
        // not the typed name.
        messages.append(name);
        return isAgreed;
    }
    void end(bool isConfirmed) override { result = isConfirmed; }

    KFileDialogEx& dialog;
    DialogPlace place;
    DialogPage page = DialogPage::Files;
    int navigationId = NavigationId::None;
    int lockedId = NavigationId::None;
    QStringList selected;
    QString selectedFolder;
    QString name;
    QString types;
    int typeIndex = 0;
    int noticeUpdates = 0;
    QStringList messages;
    bool isAgreed = true;
    // Becomes 1 or 0 in end(). Compare it with a number, since -1 also counts as true.
    int result = -1; // -1 while the dialog is open
};
