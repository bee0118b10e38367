/*
 * Takes the pane from place to place, also when a drive is slow to answer. browseTo(), goBack()
 * and goUp() find out the state of the target and hand it to show(), which either lists the place
 * or waits for it. `d->place` is the place asked for and `d->listed` the last one whose drive
 * answered, so the two differ while the pane waits. A late answer goes through show() again or
 * leads back to the listed place.
 */
#include "filedialog/DriveAnswer.h"
#include "filedialog/FileListView.h"
#include "filedialog/FilesModel.h"
#include "filedialog/FilesPanePrivate.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/VolumesModel.h"
#include "filedialog/controls/KImagePlayDlg.h"

#include <QFileInfo>
#include <QStackedLayout>
#include <QTreeView>

// Going from place to place.

namespace {

FolderState stateOf(const DialogPlace& place)
{
    return place.kind() == DialogPlace::Folder ? folderState(place.path()) : FolderState::Open;
}

// Returns why the folder can't be shown, or an empty string.
QString problemOf(const QString& folder, FolderState state)
{
    if (state == FolderState::Missing)
        return KFileDialogEx::tr("%1\nThis folder doesn't exist.").arg(folder);
    if (state == FolderState::Forbidden)
        return KFileDialogEx::tr("%1\nYou don't have permission to open this folder.").arg(folder);
    // A silent drive isn't a problem yet: show() waits for it, and the state is judged again when
    // the drive answers.
    return {};
}

} // namespace

const DialogPlace& FilesPane::place() const
{
    return d->place;
}

bool FilesPane::isWaiting() const
{
    return d->place != d->listed;
}

QString FilesPane::browseTo(const DialogPlace& place)
{
    const FolderState state = stateOf(place);
    const QString problem = problemOf(place.path(), state);
    const bool isMissing = place.kind() == DialogPlace::Recent && !d->recentFiles;
    // Without a problem, the empty string here means that the pane stays as it is. Asking again
    // for the place that is being waited for doesn't start a second wait.
    if (!problem.isEmpty() || place == d->place || !place.isValid() || isMissing)
        return problem;
    // Remembers the listed place, not the one waited for. On the way from A to a silent B and on
    // to C, `earlier` holds just A: B was never listed, and A is already the last entry.
    if (d->earlier.value(d->earlier.size() - 1) != d->listed)
        d->earlier.append(d->listed);
    show(place, state);
    return {};
}

bool FilesPane::canGoBack() const
{
    return !d->earlier.isEmpty();
}

void FilesPane::goBack()
{
    while (!d->earlier.isEmpty()) {
        const DialogPlace place = d->earlier.takeLast();
        const FolderState state = stateOf(place);
        // A silent folder isn't skipped, because it may still exist.
        if (state != FolderState::Missing)
            return show(place, state);
    }
}

QString FilesPane::goUp()
{
    DialogPlace place = d->place.parent();
    // Ends at the latest at a place that isn't a folder, as stateOf() calls those open.
    while (stateOf(place) == FolderState::Missing)
        place = place.parent();
    return browseTo(place);
}

void FilesPane::show(const DialogPlace& place, FolderState state)
{
    d->place = place;
    d->isFolderWanted = false;
    d->isRenamingWanted = false;
    d->renamedPath.clear();
    d->selection->clearSelection();
    if (state == FolderState::Silent && isWaiting()) {
        waitForPlace();
    } else {
        // Going back to the listed place after a wait that was given up keeps the list as it is.
        if (isWaiting())
            list();
        // The user can have returned here from a place that wasn't shown.
        if (d->earlier.value(d->earlier.size() - 1) == place)
            d->earlier.removeLast();
        setViewMode(d->viewMode);
        d->wait->stop();
        d->updateNotice();
    }
    Q_EMIT placeChanged();
}

void FilesPane::waitForPlace()
{
    d->wait->start(KFileDialogEx::tr("Waiting for this drive..."));
    d->layout->setCurrentWidget(d->wait);
    whenFolderAnswers(d->place.path(), this, [this, place = d->place](FolderState state) {
        // The user may have gone elsewhere in the meantime. A late answer must not change the pane
        // then.
        if (!isWaiting() || d->place != place)
            return;
        const QString problem = problemOf(place.path(), state);
        if (problem.isEmpty())
            return show(place, state);
        stopWaiting();
        Q_EMIT failed(problem);
    });
}

// Shows the former place again.
void FilesPane::stopWaiting()
{
    if (d->listed.isValid())
        show(d->listed, FolderState::Open);
    else
        Q_EMIT placeWanted();
}

void FilesPane::list()
{
    // Ends the waiting, since isWaiting() compares these two.
    d->listed = d->place;
    d->isWritable = false;
    if (d->place.kind() == DialogPlace::Computer)
        d->volumes->refresh();
    if (d->place.kind() != DialogPlace::Folder)
        return;
    d->isWritable = QFileInfo(d->place.path()).isWritable();
    // Must come before the root is set, because it replaces `d->files`.
    if (d->files->isStuck())
        useNewModel();
    const QModelIndex root = d->files->setRootPath(d->place.path());
    // Reads the permissions now, while the drive answers. A list that includes one of these folders later
    // would wait for them.
    for (QModelIndex folder = root; folder.isValid(); folder = folder.parent())
        d->files->permissions(folder);
    d->silence.start();
    d->haveFilesArrived = false;
    d->areColumnsFitted = false;
    d->details->setRootIndex(root);
    d->list->setRootIndex(root);
    d->selection->setCurrentIndex({}, QItemSelectionModel::Clear);
}
