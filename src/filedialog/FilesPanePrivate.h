#pragma once

#include "filedialog/FilesPane.h"
#include "filedialog/ViewModes.h"

#include <QSet>
#include <QTimer>
#include <QVector>

class EmptyNotice;
class FileListView;
class FilesModel;
class KImagePlayDlg;
class QItemSelectionModel;
class QStackedLayout;
class QTreeView;
class RemovedRows;
class VolumesModel;

struct FilesPane::Private
{
    explicit Private(FilesPane* pane);

    QAbstractItemView* shownFileView() const;
    bool areRowsRemoved() const;
    void updateNotice() const;

    FilesModel* files = nullptr;
    VolumesModel* const volumes;
    QTreeView* const details;
    FileListView* const list;
    FileListView* const volumeList;
    QStackedLayout* const layout;
    KImagePlayDlg* const wait;     // shown until the place's drive answers
    RemovedRows* removals[2] = {}; // created first, so that they are notified before the selection changes
    // The selection of the view that shows the folder. The hidden view has noSelection, or screen readers
    // would get each change twice.
    QItemSelectionModel* const selection;
    QItemSelectionModel* const noSelection;
    EmptyNotice* const notices[2];
    QWidget* recentFiles = nullptr;
    QAbstractItemView* recentList = nullptr;
    DialogPlace place;
    DialogPlace listed; // the last place whose drive has answered
    QVector<DialogPlace> earlier;
    int viewMode = DetailsViewMode;
    bool isWritable = false; // whether the place is a folder in which the user can create files
    bool foldersOnly = false;
    bool isSaving = false;
    QSet<QString> listedFolders;
    QTimer silence;                // active until no files of any folder have arrived for a while
    bool haveFilesArrived = false; // of the folder that is shown
    bool areColumnsFitted = false; // to the complete list of that folder
    bool areFiltersNew = false;    // until the model has applied the name filters
    bool isFolderWanted = false;   // when the folder that is shown is listed
    // The path of a file that was just renamed. The model can remove and add it then, which loses the current
    // index and the selection.
    QString renamedPath;
    bool isSelectionRestored = false; // while selectRenamed() runs
    bool isRenamingWanted = false;
    QTimer sorting; // started when the user has typed a name, ends when control returns to the event loop
};
