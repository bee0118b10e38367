#pragma once

#include "filedialog/DialogPlace.h"
#include "platform/Export.h"

#include <QStringList>

class QWidget;

// The pages of the file dialog, which share its right side.
enum class DialogPage { Files = 0, Cloud = 1, Search = 2, OtherCloud = 4, Notice = 5 };

// The interface through which KFileDialogEx uses the file dialog's window. With it, KFileDialogEx also works
// without a widget.
class CORVANE_TEST_EXPORT FileDialogFace
{
public:
    virtual ~FileDialogFace();

    virtual QWidget* widget() = 0;

    virtual DialogPlace currentPlace() const = 0;
    // Goes to the place, whose files appear when its drive answers. If it can't be shown, tells the user why
    // and returns false.
    virtual bool browseTo(const DialogPlace& place) = 0;
    // Waits until the path's drive answers. Returns false if the user doesn't want to wait any longer.
    virtual bool awaitDrive(const QString& path) = 0;
    // Returns the full paths of what is selected on the page that is shown.
    virtual QStringList selectedPaths() const = 0;
    // Returns the selected files if the user hasn't changed their names in the name field.
    virtual QStringList namedPaths() const = 0;
    // Returns the selected folder if it was selected after the name was typed or if there is no name,
    // otherwise an empty string.
    virtual QString folderToEnter() const = 0;
    // Shows only files that match the pattern, until another type is chosen.
    virtual void setNameFilter(const QString& pattern) = 0;
    virtual DialogPage currentPageKind() const = 0;
    virtual void switchPage(DialogPage page) = 0;

    virtual int selectedNavigationId() const = 0;
    // Marks the place without opening it. NavigationId::None marks none.
    virtual void selectNavigationItem(int id) = 0;
    // Rebuilds the list of places, and keeps the selection.
    virtual void updateNavigation() = 0;
    // Lets the user choose only this place and the folders in it.
    virtual void lockNavigation(int id) = 0;

    virtual QString fileNameText() const = 0;
    virtual void setFileNameText(const QString& text) = 0;
    // Returns the number of the chosen type among those that are offered now, counting from 0.
    virtual int fileTypeIndex() const = 0;
    virtual QString fileTypeText() const = 0;
    // Offers the types. In `filters`, descriptions and patterns alternate, separated by "|".
    virtual void setFileTypes(const QString& filters, int index) = 0;
    // Shows why the cloud drive's files can't be used in the current folder, or hides that notice.
    virtual void updateNotice() = 0;
    virtual void removePathButton() = 0;
    virtual bool isAccountEncryptionChecked() const = 0;
    // Returns whether the box "Cloud Sync" is ticked, or false if the dialog doesn't have it.
    virtual bool isCloudSyncChecked() const = 0;
    virtual void setCloudSyncChecked(bool isChecked) = 0;

    // Acts like the dialog's button that opens or saves.
    virtual void confirm() = 0;
    virtual void cancel() = 0;
    virtual void showMessage(const QString& text, const QString& caption) = 0;
    // Asks the user whether the file with this name may be replaced.
    virtual bool askToReplace(const QString& name) = 0;
    // Closes the dialog. If isConfirmed is false, only what is in the results already is returned.
    virtual void end(bool isConfirmed) = 0;
};
