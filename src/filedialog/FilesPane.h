#pragma once

#include "filedialog/DialogPlace.h"

#include <QStringList>
#include <QWidget>

#include <memory>

class QAbstractItemModel;
class QAbstractItemView;
enum class FolderState;

// Shows the files of a folder, in one of the views of ViewModes.h, the mounted volumes or the recent files.
// Remembers the places that it has shown.
class FilesPane : public QWidget
{
    Q_OBJECT

public:
    explicit FilesPane(QWidget* parent = nullptr);
    ~FilesPane() override;

    const DialogPlace& place() const;
    // Returns whether the place's files can't be shown yet, because its drive hasn't answered.
    bool isWaiting() const;
    // Goes to the place. Returns an empty string, or the reason if the place can't be shown.
    QString browseTo(const DialogPlace& place);
    bool canGoBack() const;
    // Goes to the place that was shown before. Skips folders that no longer exist.
    void goBack();
    // Goes to the parent folder, or the next one above it that exists. Returns an empty string, or the reason
    // if the folder can't be shown.
    QString goUp();

    void setFoldersOnly(bool foldersOnly);
    // Shows folders, and only those files whose names match one of the patterns.
    void setNameFilters(const QStringList& patterns);
    void setMultiSelect(bool multiSelect);
    // Sets whether the dialog saves. The menu of a file then doesn't offer to open it, and Return doesn't
    // choose the focused file.
    void setSaving(bool isSaving);
    int viewMode() const;
    void setViewMode(int mode);

    // Adds a pane that is shown at "Recent". Its list gets the focus. Takes ownership of `pane`.
    void setRecentFiles(QWidget* pane, QAbstractItemView* list);

    QStringList selectedPaths() const;
    // Returns the selected paths, without folders.
    QStringList selectedFiles() const;
    // Returns the view that is shown.
    QAbstractItemView* view() const;
    // Returns the model of files and folders. If a folder's drive doesn't answer, another model replaces this
    // one and modelChanged() is emitted.
    QAbstractItemModel* files() const;
    bool canCreateFolder() const;
    // Creates a folder and lets the user type its name. Returns an empty string, or the reason if the folder
    // can't be created.
    QString createFolder();
    void renameCurrent();
    // Sets the place's name that screen readers say with the list. If the list has the focus, they say it
    // immediately.
    void describePlace(const QString& name);
    // Removes the focus frame from a file or folder that isn't selected.
    void hideFocusFrame();
    // If the user is typing a new name in the list, renames the file or folder now.
    void finishRenaming();

Q_SIGNALS:
    // Emitted when the pane goes to another place, and again when the drive of that place answers.
    void placeChanged();
    // Emitted when the pane has no place to show, because the drive of the first one doesn't answer.
    void placeWanted();
    void modelChanged();
    // Emitted when the user presses Backspace.
    void parentWanted();
    // Emitted after the user has opened a folder by a double click, or stopped waiting for one.
    void folderClicked();
    // Emitted when the user presses Return in a dialog that saves, but not on a folder.
    void confirmed();
    // Emitted when the user selects something else. Not emitted when selected files disappear.
    void selectionChanged();
    void fileRenamed(const QString& oldName, const QString& name);
    // Emitted when the user opens a file. The pane opens folders itself.
    void fileActivated(const QString& path);
    void failed(const QString& message);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void useNewModel();
    void followModel();
    void selectRenamed();
    void show(const DialogPlace& place, FolderState state);
    void waitForPlace();
    void stopWaiting();
    void list();
    bool isFolder(const QModelIndex& index) const;
    void activate(const QModelIndex& index);
    void openMenu(const QPoint& position);

    struct Private;
    const std::unique_ptr<Private> d;
};
