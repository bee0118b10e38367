/*
 * Lists recent files and makes sure that a file is available before confirmed() is emitted. Rows
 * live in m_files and are shown through the filter m_shown, so indexes have to be mapped between
 * the two. Opening a file that is only in the cloud starts a download and stores its ID in
 * m_wantedFile. The answer to the request and the later status reports update the row, and the
 * file opens on arrival only if it is still the wanted one. Cancelling or failing clears that
 * wish.
 */
#include "filedialog/panes/KDrawRecentListCtrl.h"

#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "filedialog/OnlineKinds.h"
#include "filedialog/controls/ArrowKeys.h"
#include "filedialog/controls/EmptyNotice.h"
#include "filedialog/controls/PathDelegate.h"
#include "filedialog/controls/RemovedRows.h"
#include "filedialog/controls/SpareColumns.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QHeaderView>
#include <QKeyEvent>
#include <QMetaMethod>
#include <QSortFilterProxyModel>

using namespace vek::zarn;

namespace {

// OpensAtOnce is compared with the status in the answer to a download request, the others with the
// status of items in onRecentFileStateChanged().
enum DownloadStatus { Running = 2, Failed = 5, Done = 6, OpensAtOnce = 8, GivenUp = 13 };

// Returns whether a program or a page opens the document directly from the cloud.
bool isOnlineDocument(const RecordInfo& record)
{
    // The fixed kinds need no application object, so they are checked first. After them the type
    // configured for the file's suffix has to equal the record's own type.
    for (const OnlineKind& kind : OnlineKinds) {
        if (record.appType == kind.type)
            return true;
    }
    KCoreApplication* const application = corvane::application();
    KOnlineFileConfigMgr* const online = application ? application->onlineFileConfigMgr() : nullptr;
    const QString type =
        online ? online->GetFileAppTypeFromMap(QFileInfo(record.fileName).suffix()) : QString();
    // Without an application or a configuration the type is empty, and the document counts as one
    // that needs a download.
    return !type.isEmpty() && type == record.appType;
}

// Shows the rows whose appType equals the key, in upper or lower case. An empty key shows every
// row.
class TypeFilter : public QSortFilterProxyModel
{
public:
    using QSortFilterProxyModel::QSortFilterProxyModel;

    void setKey(const QString& key)
    {
        m_key = key.compare("all", Qt::CaseInsensitive) == 0 ? QString() : key;
        // Makes the proxy ask filterAcceptsRow() again for the rows. Without it the old choice
        // would stay on screen.
        invalidateFilter();
    }

protected:
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override
    {
        // The cast relies on the constructor of the list, which sets a RecentFilesModel as the
        // source.
        const auto* const files = static_cast<const RecentFilesModel*>(sourceModel());
        return m_key.isEmpty() ||
               files->row(files->index(row, 0, parent)).record.appType.compare(m_key, Qt::CaseInsensitive) ==
                   0;
    }

private:
    QString m_key;
};

} // namespace

// Members are initialized in the order of their declaration. m_removals takes m_shown, so it has
// to stay declared after it.
KDrawRecentListCtrl::KDrawRecentListCtrl(QWidget* parent)
    : QTreeView(parent)
    , m_files(new RecentFilesModel(this))
    , m_shown(new TypeFilter(this))
    , m_removals(new RemovedRows(m_shown, this))
{
    m_shown->setSourceModel(m_files);
    // Has to come before the header is set up, because the sections exist only once there is a
    // model with columns.
    setModel(m_shown);
    setFrameShape(NoFrame);
    setRootIsDecorated(false);
    setItemsExpandable(false);
    setUniformRowHeights(true);
    selectFocusedRowByArrows(this);
    setAllColumnsShowFocus(true);
    setEditTriggers(NoEditTriggers);
    setIconSize({scaled(16), scaled(16)});
    header()->setStretchLastSection(false);
    header()->setMinimumSectionSize(scaled(28));
    header()->setSectionResizeMode(RecentFilesModel::Name, QHeaderView::Stretch);
    header()->setSectionResizeMode(RecentFilesModel::State, QHeaderView::Fixed);
    // The first width is unused: the name column stretches over what the others leave, and the
    // loop starts at 1.
    const int widths[] = {0, 28, 180, 80, 140};
    for (int column = 1; column < int(std::size(widths)); ++column)
        header()->resizeSection(column, scaledForText(widths[column]));
    setItemDelegateForColumn(RecentFilesModel::Location, new PathDelegate(this));
    hideColumnsWhileNarrow(this, {RecentFilesModel::Location, RecentFilesModel::Size});
    // The inner resizeSection() leads back here with a width of scaled(80), which is no longer too
    // narrow, so the recursion ends.
    connect(header(), &QHeaderView::sectionResized, this, [this](int column, int, int width) {
        // Narrower columns would be hard to find again. Hidden ones have no width.
        if (header()->sectionResizeMode(column) == QHeaderView::Interactive && width > 0 &&
            width < scaled(80))
            header()->resizeSection(column, scaled(80));
    });
    (new EmptyNotice(this, "filedialog_place_recent"))
        ->followRows(KRecentvisitContainter::tr("There are no recent files here."));

    // Only some cloud services have the signal that reports downloads.
    if (KCloudSvrProxy* const cloud = corvane::cloudService()) {
        const QMetaObject* const type = cloud->metaObject();
        // The signal and the slot are looked up by text. Both strings have to match the
        // declarations in normalized form, with the full namespace, and the compiler doesn't
        // notice if a renamed slot no longer does.
        const int signal = type->indexOfSignal("notifyRecentFileStateChanged(QVector<vek::zarn::CloudItem>)");
        const int slot = metaObject()->indexOfSlot("onRecentFileStateChanged(QVector<vek::zarn::CloudItem>)");
        if (signal >= 0)
            connect(cloud, type->method(signal), this, metaObject()->method(slot));
    }
}

KDrawRecentListCtrl::~KDrawRecentListCtrl() = default;

void KDrawRecentListCtrl::addRecord(const RecordInfo& record)
{
    m_files->add(record);
}

void KDrawRecentListCtrl::removeRecord(const RecordInfo& record)
{
    m_files->remove(record);
}

void KDrawRecentListCtrl::clear()
{
    m_files->clear();
}

void KDrawRecentListCtrl::setTypeFilter(const QString& key)
{
    // m_shown is created as a TypeFilter. The header knows only the base class, because TypeFilter
    // is local to this file.
    static_cast<TypeFilter*>(m_shown)->setKey(key);
}

int KDrawRecentListCtrl::shownCount() const
{
    return m_shown->rowCount();
}

QModelIndex KDrawRecentListCtrl::selectedIndex() const
{
    const QModelIndexList rows = selectionModel()->selectedRows();
    // Selected rows are indexes of the filter. Callers use the result with m_files, so it is
    // mapped here.
    return rows.isEmpty() ? QModelIndex() : m_shown->mapToSource(rows.first());
}

const RecentFilesModel::Row* KDrawRecentListCtrl::selectedRow() const
{
    const QModelIndex index = selectedIndex();
    // Points into m_files. Use it before the model changes, or copy the row as the download slots
    // do.
    return index.isValid() ? &m_files->row(index) : nullptr;
}

void KDrawRecentListCtrl::selectRecord(const RecordInfo& record)
{
    // Looks only at rows that pass the type filter, so a hidden file leaves the selection as it
    // is.
    for (int row = 0; row < m_shown->rowCount(); ++row) {
        const QModelIndex index = m_shown->index(row, 0);
        const RecordInfo& shown = m_files->row(m_shown->mapToSource(index)).record;
        // Both fields are compared, because files that are only in the cloud can share an empty
        // path.
        if (shown.path == record.path && shown.cloudFileId == record.cloudFileId) {
            setCurrentIndex(index);
            return;
        }
    }
}

void KDrawRecentListCtrl::selectName(const QString& name)
{
    const RecentFilesModel::Row* const selected = selectedRow();
    const QModelIndexList found =
        m_shown->match(m_shown->index(0, RecentFilesModel::Name), Qt::DisplayRole, name, 1, Qt::MatchExactly);
    // Names can occur twice. If the second "a.docx" is selected, a search for that name would find
    // the first one and move the selection away.
    if (!found.isEmpty() && (!selected || selected->record.fileName != name))
        setCurrentIndex(found.first());
}

// Opens a downloaded file, unless the user has left the list or its type meanwhile.
void KDrawRecentListCtrl::openArrived(const QModelIndex& source)
{
    const QModelIndex index = m_shown->mapFromSource(source);
    if (!isVisible() || !index.isValid())
        return;
    // Selected before confirmed() is emitted, because receivers take the file from the selection.
    setCurrentIndex(index);
    Q_EMIT confirmed();
}

// Takes an index in m_files, which has to be that of the selected row, because downloadSelected()
// reads the selection. A file that is here or opens online is confirmed at once. One that is
// already downloading is left alone, and any other is downloaded first.
void KDrawRecentListCtrl::openItem(const QModelIndex& index)
{
    if (!index.isValid())
        return;
    const RecentFilesModel::Row& row = m_files->row(index);
    const bool isHere = row.state == RecentFilesModel::NoState || row.state == RecentFilesModel::Newest;
    if (isHere || isOnlineDocument(row.record))
        Q_EMIT confirmed();
    else if (row.state != RecentFilesModel::Downloading)
        downloadSelected();
}

// Starts the download if the selected file has no current copy here. Unlike openItem(), it emits
// nothing for files that are available.
void KDrawRecentListCtrl::openSelected()
{
    const RecentFilesModel::Row* const row = selectedRow();
    if (row && (row->state == RecentFilesModel::OnlyInCloud || row->state == RecentFilesModel::Differs))
        downloadSelected();
}

void KDrawRecentListCtrl::downloadSelected()
{
    const RecentFilesModel::Row* const row = selectedRow();
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!row || !cloud)
        return;
    DownloadCloudFileArg argument;
    argument.fileid = row->record.cloudFileId.toStdString();
    argument.groupid = row->record.cloudGroupId.toStdString();
    argument.pid = std::to_string(QCoreApplication::applicationPid());
    argument.displayName = row->record.fileName.toStdString();
    argument.roamingid = row->record.roamingId.toStdString();
    argument.extraParam["openFile"] = "true";
    // Set before the request, so that the answer and the status reports can be compared with it.
    // Only the last requested file opens: if A and then B are requested, A still becomes Newest
    // when it is done, but only B is opened.
    m_wantedFile = row->record.cloudFileId;
    cloud->asynCallEx("downloadFileFromCloud", Q_ARG(DownloadCloudFileArg, argument), this,
                      "onDownloadFileFromCloud");
}

void KDrawRecentListCtrl::onDownloadFileFromCloud(bool ok, const QString&,
                                                  const DownloadCloudFileResult& result)
{
    // A failed call has no result to take the ID from, so the wanted file is assumed.
    const QString fileId = ok ? QString::fromStdString(result.fileId) : m_wantedFile;
    const QModelIndex index = m_files->find(fileId);
    if (!ok || result.code != 0) {
        // The failure may belong to an earlier request. The file wanted now must then stay wanted.
        if (fileId == m_wantedFile)
            m_wantedFile.clear();
        // This failure gets a message of its own, because the user can solve it only on the device
        // that has the file. Other failures end silently here.
        if (index.isValid() && result.message == "syncState:UnUploaded") {
            NuvoContentDlg message(window(), NuvoContentDlg::WarningIcon);
            message.setTitle(KRecentvisitContainter::tr("VEK Divive"));
            message.setContent(plainToolTip(
                KRecentvisitContainter::tr("Unable to open \"%1\".\nThis file has not been uploaded "
                                           "to Cloud.Please upload it in mobile phone.")
                    .arg(m_files->row(index).record.fileName)));
            message.setOnlyButton(NuvoContentDlg::LeftButton);
            message.exec();
        }
        return;
    }
    if (!index.isValid())
        return;
    RecentFilesModel::Row row = m_files->row(index);
    // The service has started no task, so no status report will follow. The row loses its path and
    // is marked as opening without a copy, and the file opens right away.
    if (result.status == OpensAtOnce && result.taskId.empty()) {
        row.record.path.clear();
        row.state = RecentFilesModel::OnlyInCloud;
        row.opensWithoutCopy = true;
        m_files->change(index, row);
        m_wantedFile.clear();
        openArrived(index);
        return;
    }
    // The download can end before this answer arrives.
    if (fileId != m_wantedFile)
        return;
    // Reached only while the file is still wanted. A row that is already Newest would otherwise go
    // back to Downloading, with no further report to end that. cancelDownload() needs the task ID.
    row.taskId = QString::fromStdString(result.taskId);
    row.state = RecentFilesModel::Downloading;
    m_files->change(index, row);
}

void KDrawRecentListCtrl::onRecentFileStateChanged(const QVector<CloudItem>& items)
{
    for (const CloudItem& item : items) {
        const QModelIndex index = m_files->find(QString::fromStdString(item.fileId));
        // Reports can concern files that aren't listed. Running changes nothing, since the row
        // became Downloading when the request was answered.
        if (!index.isValid() || item.status == Running)
            continue;
        RecentFilesModel::Row row = m_files->row(index);
        // Remembered here, because m_wantedFile is cleared before the file is opened.
        const bool isWanted = row.record.cloudFileId == m_wantedFile;
        if (item.status == Done) {
            row.state = RecentFilesModel::Newest;
            // The path is built from the reported folder and the listed name: "D:/drive" and
            // "a.docx" give "D:/drive/a.docx".
            row.record.path = QString::fromStdString(item.folder) + '/' + row.record.fileName;
        } else if (item.status == Failed ||
                   (item.status == GivenUp && row.state == RecentFilesModel::Downloading)) {
            row.state = RecentFilesModel::OnlyInCloud;
        } else {
            // Other states are ignored, also that of a cancelled download: the user may have started another
            // one.
            continue;
        }
        // The row has to be up to date before openArrived(), whose receivers read its path and
        // state.
        m_files->change(index, row);
        if (!isWanted)
            continue;
        // Cleared before openArrived(), because a receiver of confirmed() can start another
        // download, whose ID must not be lost.
        m_wantedFile.clear();
        if (item.status == Done)
            openArrived(index);
    }
}

// Resets the row at once without waiting for the service, whose answer isn't received.
void KDrawRecentListCtrl::cancelDownload(const QModelIndex& index)
{
    RecentFilesModel::Row row = m_files->row(index);
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->asyncCall("cancelTask", {row.taskId}, nullptr, {});
    // A report that the download is done can still arrive after this. It then updates the row but
    // no longer opens the file.
    if (row.record.cloudFileId == m_wantedFile)
        m_wantedFile.clear();
    row.state = RecentFilesModel::OnlyInCloud;
    m_files->change(index, row);
}

void KDrawRecentListCtrl::keyPressEvent(QKeyEvent* event)
{
    // Both Enter keys open the selected row. If nothing is selected, the index is invalid and
    // openItem() does nothing.
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        openItem(selectedIndex());
    else
        QTreeView::keyPressEvent(event);
}

void KDrawRecentListCtrl::mousePressEvent(QMouseEvent* event)
{
    // The base class comes first, so that the click selects the row as usual. After that, a left
    // click in the State column of a downloading row cancels the download.
    QTreeView::mousePressEvent(event);
    const QModelIndex index = m_shown->mapToSource(indexAt(event->pos()));
    if (event->button() == Qt::LeftButton && index.isValid() && index.column() == RecentFilesModel::State &&
        m_files->row(index).state == RecentFilesModel::Downloading)
        cancelDownload(index);
}

void KDrawRecentListCtrl::mouseDoubleClickEvent(QMouseEvent* event)
{
    // QTreeView isn't called, so its doubleClicked() and activated() signals aren't emitted. The
    // first click has already selected the row, as openItem() needs.
    if (event->button() == Qt::LeftButton && indexAt(event->pos()).isValid())
        openItem(m_shown->mapToSource(indexAt(event->pos())));
}

void KDrawRecentListCtrl::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected)
{
    QTreeView::selectionChanged(selected, deselected);
    // The selection also moves when the selected row is removed. That isn't a choice by the user,
    // so rowSelected() isn't emitted then.
    if (!m_removals->areBeingRemoved())
        Q_EMIT rowSelected();
}

#include "moc_KDrawRecentListCtrl.cpp"
