#pragma once

#include "filedialog/DialogPlace.h"
#include "platform/Export.h"

#include <QStringList>

class QWidget;

// What takes the place of the files.
enum class DialogPage { Files = 0, Cloud = 1, Search = 2, OtherCloud = 4, Notice = 5 };

// The file dialog's window as its rules see it. KFileDialogEx decides through it what happens and needs no
// widget for that.
class CORVANE_TEST_EXPORT FileDialogFace
{
public:
    virtual ~FileDialogFace();

    virtual QWidget* widget() = 0;

    virtual DialogPlace currentPlace() const = 0;
    // Shows the place in the list of files. False when it can't be shown; the user has been told then.
    virtual bool browseTo(const DialogPlace& place) = 0;
    // Returns the whole paths of what is selected on the page that is shown.
    virtual QStringList selectedPaths() const = 0;
    // Returns the selected files if the name field still holds the names that their selection has put there.
    virtual QStringList namedPaths() const = 0;
    // Returns the selected folder if it was selected after the name was typed, or there is no name.
    virtual QString folderToEnter() const = 0;
    // Shows the files that match, until another type is chosen.
    virtual void setNameFilter(const QString& pattern) = 0;
    virtual DialogPage currentPageKind() const = 0;
    virtual void switchPage(DialogPage page) = 0;

    virtual int selectedNavigationId() const = 0;
    // Marks the place and does nothing else; NavigationId::None marks none.
    virtual void selectNavigationItem(int id) = 0;
    // The entries have changed: asks for them again and keeps the selection.
    virtual void updateNavigation() = 0;
    // Only this place can be chosen from then on, and what lies in it.
    virtual void lockNavigation(int id) = 0;

    virtual QString fileNameText() const = 0;
    virtual void setFileNameText(const QString& text) = 0;
    // Of the filters that are offered at the moment, from 0 on.
    virtual int fileTypeIndex() const = 0;
    virtual QString fileTypeText() const = 0;
    // Descriptions and patterns by turns, separated by "|".
    virtual void setFileTypes(const QString& filters, int index) = 0;
    // Shows or hides why the cloud drive's files can't be used here.
    virtual void updateNotice() = 0;
    virtual void removePathButton() = 0;
    virtual bool isAccountEncryptionChecked() const = 0;
    // Where the dialog has the tick box; it is hidden where it means nothing.
    virtual bool isCloudSyncChecked() const = 0;
    virtual void setCloudSyncChecked(bool isChecked) = 0;

    // As its buttons do.
    virtual void confirm() = 0;
    virtual void cancel() = 0;
    virtual void showMessage(const QString& text, const QString& caption) = 0;
    virtual bool ask(const QString& question, const QString& caption) = 0;
    // Closes the dialog: confirmed, or with what the results hold already.
    virtual void end(bool isConfirmed) = 0;
};
