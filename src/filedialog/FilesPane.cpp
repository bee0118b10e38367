/*
 * Shows the current place in one of three item views or in the pane of recent files, stacked in
 * one layout with a wait pane. The details view and the list share the model and take turns with
 * one selection, so a change of view mode keeps what is selected. The model's signals record
 * listed folders, finish postponed creating and renaming, fit columns and update the notice. A
 * model that waits for a silent drive can be replaced, and the new one is then connected in the
 * same way.
 */
#include "filedialog/FilesPane.h"

#include "filedialog/FileListView.h"
#include "filedialog/FileNameDelegate.h"
#include "filedialog/FilesModel.h"
#include "filedialog/FilesPanePrivate.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/ViewModes.h"
#include "filedialog/VolumesModel.h"
#include "filedialog/controls/ArrowKeys.h"
#include "filedialog/controls/EmptyNotice.h"
#include "filedialog/controls/KImagePlayDlg.h"
#include "filedialog/controls/RemovedRows.h"
#include "filedialog/controls/SelectionReport.h"
#include "filedialog/controls/SpareColumns.h"
#include "ui/draw/DesignPixels.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/popups/NuvoMenu.h"

#include <QAccessible>
#include <QApplication>
#include <QDir>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScopedValueRollback>
#include <QStackedLayout>
#include <QTimer>
#include <QTreeView>

#include <utility>

namespace {

void prepareView(QAbstractItemView* view)
{
    view->setFrameShape(QFrame::NoFrame);
    // A double click doesn't start renaming, because it opens the file or folder.
    view->setEditTriggers(QAbstractItemView::EditKeyPressed | QAbstractItemView::SelectedClicked);
    view->setContextMenuPolicy(Qt::CustomContextMenu);
    view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    view->setAccessibleName(KFileDialogEx::tr("Files"));
    selectFocusedRowByArrows(view);
    NuvoGestureSupport::grabGesture(view->viewport(), KxGesture::TapAndHold); // opens the menu
}

} // namespace

// The shown file view works with the real selection, while the hidden one is parked on the empty
// one. Both selections get their model in useNewModel().
FilesPane::Private::Private(FilesPane* pane)
    : volumes(new VolumesModel(pane))
    , details(new QTreeView)
    , list(new FileListView)
    , volumeList(new FileListView)
    , layout(new QStackedLayout(pane))
    , wait(new KImagePlayDlg(pane))
    , selection(new QItemSelectionModel(nullptr, pane))
    , noSelection(new QItemSelectionModel(nullptr, pane))
    , notices{new EmptyNotice(details, "filedialog_place_folder"),
              new EmptyNotice(list, "filedialog_place_folder")}
{}

// Goes by the view mode and not by the layout, so it has an answer even while the wait pane is
// shown.
QAbstractItemView* FilesPane::Private::shownFileView() const
{
    return FileViewModes[viewMode].kind == FileViewMode::Details ? details
                                                                 : static_cast<QAbstractItemView*>(list);
}

// There is one observer for each of the two file views, and either may be the first to notice the
// removal.
bool FilesPane::Private::areRowsRemoved() const
{
    return removals[0]->areBeingRemoved() || removals[1]->areBeingRemoved();
}

void FilesPane::Private::updateNotice() const
{
    const bool isFolder = place.kind() == DialogPlace::Folder;
    const bool isListed = isFolder && listedFolders.contains(place.path());
    // Looks up the path only if the folder is listed, because index() could otherwise access a
    // drive that doesn't answer.
    const QModelIndex folder = isListed ? files->index(place.path()) : QModelIndex();
    const bool isEmpty = folder.isValid() && files->rowCount(folder) == 0;
    // Files that have arrived, or a timer that still runs, show that the drive may be slow but not
    // silent.
    const bool isStuck =
        isFolder && !isListed && !haveFilesArrived && !silence.isActive() && files->isStuck();
    // The order matters. hidesFiles() needs a valid, listed folder, which is certain only after
    // the check of isEmpty.
    const QString text =
        isStuck       ? KFileDialogEx::tr("This folder can't be listed: a drive here doesn't answer.")
        : !isEmpty    ? QString()
        : foldersOnly ? KFileDialogEx::tr("There are no folders here.")
        : files->hidesFiles(folder) ? KFileDialogEx::tr("There are no files of this type here.")
                                    : KFileDialogEx::tr("This folder is empty.");
    // Both views get the text, so it is right after a change of the view mode too.
    for (EmptyNotice* const notice : notices)
        notice->setText(text);
}

FilesPane::FilesPane(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>(this))
{
    d->silence.setSingleShot(true);
    d->silence.setTimerType(Qt::PreciseTimer);
    // Fires after 3000 ms, while isStuck() needs only 2700 ms. The difference allows for a folder
    // that was requested slightly after the timer started.
    d->silence.setInterval(FilesModel::LongWait);
    connect(&d->silence, &QTimer::timeout, this, [this] { d->updateNotice(); });
    // Has no interval, so it fires when control returns to the event loop. Several starts before
    // that lead to one sorting.
    d->sorting.setSingleShot(true);
    connect(&d->sorting, &QTimer::timeout, this, [this] {
        d->files->sortAgain();
        view()->scrollTo(view()->currentIndex());
    });
    // Must come before the header is set up, because the header has no columns without a model.
    // There is no earlier model yet, so nothing is replaced.
    useNewModel();
    d->details->setItemDelegate(new FileNameDelegate(d->details));
    d->details->setRootIsDecorated(false);
    d->details->setItemsExpandable(false);
    d->details->setUniformRowHeights(true);
    d->details->setAllColumnsShowFocus(true);
    d->details->setTextElideMode(Qt::ElideMiddle); // the end of a name often has a number
    d->details->setSortingEnabled(true);
    d->details->sortByColumn(0, Qt::AscendingOrder);
    d->details->setIconSize({scaled(16), scaled(16)});
    QHeaderView* const header = d->details->header();
    header->setStretchLastSection(false);
    header->setSectionResizeMode(0, QHeaderView::Stretch);
    // The first width is unused: the names' column takes the room that the others leave.
    const int widths[] = {0, 90, 100, 170};
    for (int column = 1; column < int(std::size(widths)); ++column)
        header->resizeSection(column, scaledForText(widths[column]));
    hideColumnsWhileNarrow(d->details, {FilesModel::Size, FilesModel::Type});
    d->volumeList->setModel(d->volumes);
    // Without scaling, this makes tiles of 240 by 56, from icons of 48 plus 8.
    d->volumeList->arrange({"", FileViewMode::Tiles, 48, 0});

    for (QAbstractItemView* const view : QList<QAbstractItemView*>{d->details, d->list, d->volumeList}) {
        prepareView(view);
        d->layout->addWidget(view);
        view->installEventFilter(this);
        // A click means that the user has moved on. Without this, rows that arrive later could
        // select the renamed file again.
        connect(view, &QAbstractItemView::pressed, this, [this] { d->renamedPath.clear(); });
        connect(view, &QAbstractItemView::doubleClicked, this, [this](const QModelIndex& index) {
            // Kept for comparison, because activate() may also open a file or fail to enter the
            // folder. Only a real change of place is reported.
            const DialogPlace before = d->place;
            activate(index);
            if (d->place != before)
                Q_EMIT folderClicked();
        });
        connect(view, &QWidget::customContextMenuRequested, this, &FilesPane::openMenu);
        // When the field for a name closes, the new or renamed file moves to its sorted place.
        connect(view->itemDelegate(), &QAbstractItemDelegate::closeEditor, &d->sorting,
                QOverload<>::of(&QTimer::start));
    }
    // Stays silent while rows vanish or a renamed file is selected again. Listeners would
    // otherwise take these passing states for choices of the user.
    auto* const report = new SelectionReport(d->selection, [this] {
        if (!d->areRowsRemoved() && !d->isSelectionRestored)
            Q_EMIT selectionChanged();
    });
    report->watch(d->details);
    report->watch(d->list);
    auto* const volumeReport =
        new SelectionReport(d->volumeList->selectionModel(), [this] { Q_EMIT selectionChanged(); });
    volumeReport->watch(d->volumeList);
    d->layout->addWidget(d->wait);
    connect(d->wait, &KImagePlayDlg::canceled, this, [this] {
        stopWaiting();
        setFocus();
        Q_EMIT folderClicked();
    });
    setMultiSelect(false);
    // The pane needs it for its place in the tab order.
    setFocusPolicy(Qt::StrongFocus);
    // setViewMode() later moves the proxy to the view that is shown.
    setFocusProxy(d->details);
}

// Replaces the model. One that waits for a drive lists no other folder until the drive answers.
void FilesPane::useNewModel()
{
    FilesModel* const waiting = d->files;
    d->files = new FilesModel(this);
    d->listedFolders.clear();
    QAbstractItemView* const views[] = {d->details, d->list};
    for (int number = 0; number < 2; ++number) {
        // The observers belong to one model, so they are replaced together with it.
        delete d->removals[number];
        d->removals[number] = new RemovedRows(d->files, views[number]);
    }
    // The selections must change their model before the views take them, because a view rejects a
    // selection of another model.
    for (QItemSelectionModel* const selection : {d->selection, d->noSelection})
        selection->setModel(d->files);
    // setModel() gives each view a fresh selection model of its own, so the shared ones have to be
    // set after it.
    for (QAbstractItemView* const view : views)
        view->setModel(d->files);
    d->details->setSelectionModel(d->selection);
    d->list->setSelectionModel(d->noSelection);
    followModel();
    // On the call from the constructor, there are no filters to take over and nobody to inform.
    if (!waiting)
        return;
    d->files->setFilter(waiting->filter());
    d->files->setNameFilters(waiting->nameFilters());
    // Late answers of the old drive must not reach this pane. Disconnecting first leaves intact
    // the connection that outliveWaiting() makes, by which the model deletes itself.
    waiting->disconnect(this);
    waiting->outliveWaiting();
    Q_EMIT modelChanged();
}

// Connects the current model only, so it has to run once for each new model.
void FilesPane::followModel()
{
    connect(d->files, &FilesModel::directoryLoaded, this, [this](const QString& folder) {
        // Comes first, because createFolder() and updateNotice() below check whether the folder is
        // listed.
        d->listedFolders.insert(folder);
        // The signal is emitted again when files appear.
        if (folder == d->place.path() && !std::exchange(d->areColumnsFitted, true))
            d->list->fitColumns();
        // Carries out a creation that createFolder() postponed until the folder was listed.
        const QString problem = d->isFolderWanted && folder == d->place.path() ? createFolder() : QString();
        if (!problem.isEmpty())
            Q_EMIT failed(problem);
        d->updateNotice();
    });
    connect(d->files, &FilesModel::rowsInserted, this, [this](const QModelIndex& folder) {
        // New rows in any folder show that a drive answers, so the silence is measured anew. Only
        // rows in the current folder count as its files.
        d->silence.start();
        if (d->files->filePath(folder) == d->place.path())
            d->haveFilesArrived = true;
    });
    for (const auto signal : {&FilesModel::rowsInserted, &FilesModel::rowsRemoved})
        connect(d->files, signal, this, [this] { d->updateNotice(); });
    connect(d->files, &FilesModel::layoutChanged, this, [this] {
        // The layout also changes when files are sorted. The flag limits the fitting to the first
        // change after new filters, so that columns don't move under the pointer.
        if (std::exchange(d->areFiltersNew, false))
            d->list->fitColumns();
        d->updateNotice();
    });
    // Queued, because the field in which the name was typed must be closed before the message appears.
    connect(d->files, &FilesModel::renamingRefused, this, &FilesPane::failed, Qt::QueuedConnection);
    connect(d->files, &FilesModel::fileRenamed, this,
            [this](const QString& folder, const QString& oldName, const QString& name) {
                // The model may take the renamed file out and insert it again later. The path
                // allows it to be found then.
                d->renamedPath = QDir(folder).filePath(name);
                Q_EMIT fileRenamed(oldName, name);
            });
    // Queued, so that the model and the views have finished with the new rows before one is
    // selected or edited. A wanted renaming goes first, as it makes the file current anyway.
    connect(
        d->files, &FilesModel::rowsInserted, this,
        [this] {
            if (d->isRenamingWanted)
                renameCurrent();
            else if (!d->renamedPath.isEmpty() && !d->selection->currentIndex().isValid())
                selectRenamed();
        },
        Qt::QueuedConnection);
    // Painting again makes the view ask the model for the icons, which are now available.
    connect(d->files, &FilesModel::iconsArrived, this, [this] { view()->viewport()->update(); });
}

// Selects the renamed file again, and sorts it in. For the user, it was selected all the time.
void FilesPane::selectRenamed()
{
    // Invalid if the inserted rows were others. The path is kept, so the next insertion tries
    // again.
    const QModelIndex renamed = d->files->index(d->renamedPath);
    if (!renamed.isValid())
        return;
    const QScopedValueRollback<bool> restoring(d->isSelectionRestored, true);
    d->selection->setCurrentIndex(renamed, QItemSelectionModel::Select | QItemSelectionModel::Rows);
    d->sorting.start();
}

FilesPane::~FilesPane()
{
    // The model is a child of the pane and would be deleted with it after this body. A model that
    // still waits has to leave before that.
    d->files->outliveWaiting();
}

// The pane of recent files and the wait pane aren't item views, so a list stands in for each of
// them. The other widgets in the layout are views themselves, which the cast relies on.
QAbstractItemView* FilesPane::view() const
{
    QWidget* const shown = d->layout->currentWidget();
    return shown == d->recentFiles ? d->recentList
           : shown == d->wait      ? d->shownFileView()
                                   : static_cast<QAbstractItemView*>(shown);
}

// The model can be replaced, so callers have to ask again after modelChanged().
QAbstractItemModel* FilesPane::files() const
{
    return d->files;
}

void FilesPane::setFoldersOnly(bool foldersOnly)
{
    d->foldersOnly = foldersOnly;
    // AllDirs lists folders whatever the name filters are, so the user can still enter them when
    // files are filtered.
    const QDir::Filters folders = QDir::AllDirs | QDir::NoDotAndDotDot;
    d->files->setFilter(foldersOnly ? folders : folders | QDir::Files | QDir::System);
}

void FilesPane::setSaving(bool isSaving)
{
    d->isSaving = isSaving;
}

void FilesPane::setNameFilters(const QStringList& patterns)
{
    // As a pattern, "*.*" would hide names without a dot, such as "README". Both forms therefore
    // remove the filters.
    const bool isAll = patterns.contains("*") || patterns.contains("*.*");
    d->files->setNameFilters(isAll ? QStringList() : patterns);
    // The model filters later, so the columns are fitted when it reports the new layout.
    d->areFiltersNew = true;
}

void FilesPane::setMultiSelect(bool multiSelect)
{
    const auto mode = multiSelect ? QAbstractItemView::ExtendedSelection : QAbstractItemView::SingleSelection;
    d->details->setSelectionMode(mode);
    d->list->setSelectionMode(mode);
}

int FilesPane::viewMode() const
{
    return d->viewMode;
}

void FilesPane::setViewMode(int mode)
{
    // Read before the layout changes, because view() then returns another widget.
    const bool hadFocus = view()->hasFocus();
    d->viewMode = mode;
    // While waiting, the mode is only stored. shownFileView() uses it from then on.
    if (isWaiting())
        return;
    if (d->place.kind() == DialogPlace::Recent) {
        d->layout->setCurrentWidget(d->recentFiles);
    } else if (d->place.kind() == DialogPlace::Computer) {
        d->layout->setCurrentWidget(d->volumeList);
    } else {
        QAbstractItemView* const shown = d->shownFileView();
        if (shown == d->list)
            d->list->arrange(FileViewModes[mode]);
        QAbstractItemView* const hidden =
            shown == d->list ? d->details : static_cast<QAbstractItemView*>(d->list);
        // The hidden view gives up the selection before the shown one takes it, so that only one
        // view reacts to it.
        hidden->setSelectionModel(d->noSelection);
        shown->setSelectionModel(d->selection);
        d->layout->setCurrentWidget(shown);
    }
    setFocusProxy(view());
    if (hadFocus) {
        view()->setFocus();
        // A view that gets the focus without a current item makes its first one current. This
        // takes that back, since the user chose nothing.
        hideFocusFrame();
    }
}

void FilesPane::describePlace(const QString& name)
{
    view()->setAccessibleDescription(name);
    if (!view()->hasFocus())
        return;
    // The focus hasn't moved, so the event is repeated to make screen readers read the new
    // description.
    QAccessibleEvent event(view(), QAccessible::Focus);
    QAccessible::updateAccessibility(&event);
}

void FilesPane::hideFocusFrame()
{
    // With a selection, the current item is kept, because the arrow keys continue from it.
    if (!view()->selectionModel()->hasSelection())
        view()->selectionModel()->clearCurrentIndex();
}

void FilesPane::setRecentFiles(QWidget* pane, QAbstractItemView* list)
{
    d->recentFiles = pane;
    d->recentList = list;
    // Makes the pane part of this window, which setTabOrder() requires of both widgets.
    d->layout->addWidget(pane);
    // The pane follows the file views in the tab order.
    setTabOrder(d->volumeList, pane);
}

QStringList FilesPane::selectedPaths() const
{
    QStringList paths;
    if (d->place.kind() == DialogPlace::Computer) {
        for (const QModelIndex& index : d->volumeList->selectionModel()->selectedIndexes())
            paths.append(index.data(Qt::UserRole).toString());
        return paths;
    }
    // The details view selects all columns of a row.
    for (const QModelIndex& index : d->selection->selectedIndexes()) {
        if (index.column() == 0)
            paths.append(d->files->filePath(index));
    }
    return paths;
}

// Reads the files' kinds from the model: a network drive may never answer.
QStringList FilesPane::selectedFiles() const
{
    QStringList files;
    // Drives are no files, and recent files aren't in this selection.
    if (d->place.kind() != DialogPlace::Folder)
        return files;
    for (const QModelIndex& index : d->selection->selectedIndexes()) {
        if (index.column() == 0 && !d->files->isDir(index))
            files.append(d->files->filePath(index));
    }
    return files;
}

bool FilesPane::isFolder(const QModelIndex& index) const
{
    // Drives count as folders. Any other valid index must belong to the current file model.
    return index.isValid() && (index.model() == d->volumes || d->files->isDir(index));
}

void FilesPane::activate(const QModelIndex& index)
{
    if (!index.isValid())
        return;
    const bool isVolume = index.model() == d->volumes;
    const QString path = isVolume ? index.data(Qt::UserRole).toString() : d->files->filePath(index);
    if (!isFolder(index)) {
        Q_EMIT fileActivated(path);
        return;
    }
    // browseTo() returns a message if it fails. The result is empty when the place was entered.
    const QString problem = browseTo(DialogPlace(path));
    if (!problem.isEmpty())
        Q_EMIT failed(problem);
}

// Doesn't ask the drive, which may have stopped answering.
bool FilesPane::canCreateFolder() const
{
    return d->isWritable && !isWaiting();
}

// Returns a message if the folder can't be created. An empty result can also mean that the
// creation was postponed, or that the place isn't a folder.
QString FilesPane::createFolder()
{
    if (d->place.kind() != DialogPlace::Folder)
        return {};
    // The folder is created when the list is complete. A list that was started earlier would remove it again.
    d->isFolderWanted = !d->listedFolders.contains(d->place.path());
    // The model's directoryLoaded signal calls this method again. The folder is listed by then, so
    // the flag is cleared and the creation goes on.
    if (d->isFolderWanted)
        return {};
    const QDir folder(d->place.path());
    const QString name = KFileDialogEx::tr("New Folder");
    QString free = name;
    // If "New Folder" and "New Folder (2)" exist, the result is "New Folder (3)".
    for (int number = 2; QFileInfo::exists(folder.filePath(free)); ++number)
        free = KFileDialogEx::tr("%1 (%2)").arg(name).arg(number);
    const QModelIndex index = d->files->mkdir(d->files->index(d->place.path()), free);
    if (!index.isValid())
        return KFileDialogEx::tr("%1\nYou can't create a folder here.").arg(folder.path());
    // Lets the user type a name at once. When the field closes, the folder is sorted in.
    view()->setCurrentIndex(index);
    view()->edit(index);
    return {};
}

void FilesPane::renameCurrent()
{
    const QModelIndex index =
        d->renamedPath.isEmpty() ? view()->currentIndex() : d->files->index(d->renamedPath);
    // A file that was just renamed may be missing from the model for a moment. The wish is then
    // kept, and the next inserted rows trigger another attempt.
    d->isRenamingWanted = !index.isValid() && !d->renamedPath.isEmpty();
    if (!index.isValid())
        return;
    // The current cell may be in another column of the details view, but only the names' column
    // accepts a new name.
    view()->setCurrentIndex(index.siblingAtColumn(0));
    view()->edit(index.siblingAtColumn(0));
}

void FilesPane::finishRenaming()
{
    // The field for the name is a child of the viewport. Taking the focus from it makes the
    // delegate store the name and close the field. If no widget has the focus, nothing happens.
    if (view()->viewport()->isAncestorOf(QApplication::focusWidget()))
        view()->setFocus();
}

void FilesPane::openMenu(const QPoint& position)
{
    if (d->place.kind() != DialogPlace::Folder)
        return;
    // The file may be deleted while the menu is open.
    const QPersistentModelIndex index = view()->indexAt(position);
    NuvoMenu menu(this, NuvoMenu::EffectDropShadow);
    // The action keeps a persistent index. If the file disappears meanwhile, the index becomes
    // invalid and activate() does nothing.
    if (index.isValid()) {
        // When saving, a file that is opened here would be replaced.
        if (!d->isSaving || d->files->isDir(index))
            connect(menu.addAction(KFileDialogEx::tr("Open")), &QAction::triggered, this,
                    [=] { activate(index); });
        connect(menu.addAction(KFileDialogEx::tr("Rename")), &QAction::triggered, this,
                &FilesPane::renameCurrent);
    } else {
        connect(menu.addAction(KFileDialogEx::tr("New Folder")), &QAction::triggered, this, [this] {
            const QString problem = createFolder();
            if (!problem.isEmpty())
                Q_EMIT failed(problem);
        });
    }
    // Item views report the position relative to their viewport, not to their frame.
    menu.exec(view()->viewport()->mapToGlobal(position));
}

// Opens the selected file or folder by Return. On some desktops, the views don't do so. When saving, Return
// on a file means the typed name, because Qt gives the focus to a file that the user hasn't selected.
bool FilesPane::eventFilter(QObject* watched, QEvent* event)
{
    // When a message is closed, the list must not give the focus to its first file or folder.
    if (event->type() == QEvent::FocusIn &&
        static_cast<QFocusEvent*>(event)->reason() == Qt::ActiveWindowFocusReason) {
        // Item views don't choose a first item when the mouse is the reason for the focus. The new
        // event passes through this filter again, but its reason no longer matches, so it doesn't
        // loop.
        QFocusEvent quiet(QEvent::FocusIn, Qt::MouseFocusReason);
        return QCoreApplication::sendEvent(watched, &quiet);
    }
    if (watched != view() || event->type() != QEvent::KeyPress)
        return QWidget::eventFilter(watched, event);
    // Keys that end the typing of a name also arrive here. They must not close the dialog.
    if (!view()->hasFocus())
        return true;
    const auto* const key = static_cast<QKeyEvent*>(event);
    // Comes before the path is cleared below, because renameCurrent() uses it to find a file that
    // was just renamed.
    if (key->key() == Qt::Key_F2 && d->place.kind() == DialogPlace::Folder) {
        renameCurrent();
        return true;
    }
    d->renamedPath.clear();
    const bool isReturn = key->key() == Qt::Key_Return || key->key() == Qt::Key_Enter;
    if (isReturn && d->isSaving && !isFolder(view()->currentIndex())) {
        Q_EMIT confirmed();
        return true;
    }
    // With several files selected, Return isn't handled here but goes on to the view.
    if (isReturn && view()->currentIndex().isValid() && selectedPaths().size() <= 1) {
        const QModelIndexList selected = view()->selectionModel()->selectedIndexes();
        // The selected file wins over the current one, which may have the focus without being
        // selected.
        activate(selected.isEmpty() ? view()->currentIndex() : selected.first());
        return true;
    }
    if (key->key() == Qt::Key_Backspace) {
        Q_EMIT parentWanted();
        return true;
    }
    return QWidget::eventFilter(watched, event);
}

#include "moc_FilesPane.cpp"
