#pragma once

#include "filedialog/DialogPlace.h"

#include <QStringList>
#include <QWidget>

#include <memory>

class QAbstractItemModel;
class QAbstractItemView;

// The files of the place that the dialog shows, in one of the views of ViewModes.h, or the mounted volumes.
// Remembers the places that it has shown.
class FilesPane : public QWidget
{
    Q_OBJECT

public:
    explicit FilesPane(QWidget* parent = nullptr);
    ~FilesPane() override;

    const DialogPlace& place() const;
    // Shows the place. If it can't be shown, returns the reason, else an empty string.
    QString browseTo(const DialogPlace& place);
    bool canGoBack() const;
    // Shows the place before this one, without those that are gone.
    void goBack();
    // Shows what contains the place. If it can't be shown, returns the reason, else an empty string.
    QString goUp();

    void setFoldersOnly(bool foldersOnly);
    // Shows only files whose names match one of the patterns, and folders.
    void setNameFilters(const QStringList& patterns);
    void setMultiSelect(bool multiSelect);
    int viewMode() const;
    void setViewMode(int mode);

    // Shows the pane at "Recent", where the list gets the focus. Takes ownership of the pane.
    void setRecentFiles(QWidget* pane, QAbstractItemView* list);

    QStringList selectedPaths() const;
    // Returns the selected paths without those of folders.
    QStringList selectedFiles() const;
    // Returns the view that is shown.
    QAbstractItemView* view() const;
    // Returns the model of files and folders, from which names are completed. Another one replaces it if its
    // drive doesn't answer.
    QAbstractItemModel* files() const;
    bool canCreateFolder() const;
    // Makes a folder and lets the user type its name. If it can't be made, returns the reason, else an empty
    // string.
    QString createFolder();
    void renameCurrent();
    // Gives the file or folder the name that is being typed in the list, if there is one.
    void finishRenaming();

Q_SIGNALS:
    void placeChanged();
    void modelChanged();
    // Emitted when the user presses Backspace, which goes up as the dialog's button does.
    void parentWanted();
    // Emitted when the user selects something else, and not when selected files are removed.
    void selectionChanged();
    void fileRenamed(const QString& oldName, const QString& name);
    // Emitted when the user opens a file. Folders open automatically.
    void fileActivated(const QString& path);
    void failed(const QString& message);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void useNewModel();
    void followModel();
    void show(const DialogPlace& place);
    void activate(const QModelIndex& index);
    void openMenu(const QPoint& position);

    struct Private;
    const std::unique_ptr<Private> d;
};
