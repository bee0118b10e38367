#pragma once

#include "filedialog/DialogPlace.h"

#include <QStringList>
#include <QWidget>

#include <memory>

class QAbstractItemModel;
class QAbstractItemView;

// The files of the place that the dialog shows, in one of the views of ViewModes.h, or the mounted volumes.
// It remembers where it has been.
class FilesPane : public QWidget
{
    Q_OBJECT

public:
    explicit FilesPane(QWidget* parent = nullptr);
    ~FilesPane() override;

    const DialogPlace& place() const;
    // Empty, or why the place can't be shown.
    QString browseTo(const DialogPlace& place);
    bool canGoBack() const;
    void goBack();

    // Only folders, or files whose names match one of the patterns too.
    void setFoldersOnly(bool foldersOnly);
    void setNameFilters(const QStringList& patterns);
    void setMultiSelect(bool multiSelect);
    int viewMode() const;
    void setViewMode(int mode);

    // What stands for the recent files as a place, and its list. Becomes a child.
    void setRecentFiles(QWidget* pane, QAbstractItemView* list);

    QStringList selectedPaths() const;
    void clearSelection();
    // The view with the files, which has the keyboard.
    QAbstractItemView* view() const;
    // Files and folders, for completing names.
    QAbstractItemModel* files() const;
    bool canCreateFolder() const;
    // Makes a folder and lets its name be typed; why it can't.
    QString createFolder();
    void renameCurrent();

Q_SIGNALS:
    void placeChanged();
    void selectionChanged();
    // The user opens the file; folders open by themselves.
    void fileActivated(const QString& path);
    void failed(const QString& message);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void show(const DialogPlace& place);
    void activate(const QModelIndex& index);
    void openMenu(const QPoint& position);

    struct Private;
    const std::unique_ptr<Private> d;
};
