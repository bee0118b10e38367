#include "filedialog/panes/RecentFilesModel.h"

#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "filedialog/FileIcons.h"
#include "filedialog/FileTexts.h"
#include "filedialog/othercloud/KThirdCloudIpc.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "platform/krt/kcmc.h"
#include "ui/draw/PlainText.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QApplication>
#include <QFileInfo>
#include <QPalette>

#include <algorithm>

namespace {

constexpr int UsualMaximum = 40;

using Text = KRecentvisitContainter;

// Returns whether the list shows the file's location. Products without cloud documents hide locations in the
// cloud.
bool isPlaceShown(const RecordInfo& record)
{
    return record.recordType != CloudRecord || krt::kcmc::enable("CloudDocs");
}

RecentFilesModel::SyncState stateOf(const RecordInfo& record)
{
    if (record.recordType != CloudRecord)
        return RecentFilesModel::NoState;
    switch (record.cloudSyncStatus) {
    case 0:
    case 16:
        return RecentFilesModel::OnlyInCloud;
    case 1:
    case 6:
    case 8:
        return RecentFilesModel::Newest;
    case 2:
        return RecentFilesModel::Downloading;
    case 17:
        return RecentFilesModel::Differs;
    default:
        return RecentFilesModel::NoState;
    }
}

struct StateLook
{
    const char* icon;
    const char* text;
};

constexpr StateLook StateLooks[] = {
    {nullptr, ""},
    {"filedialog_state_newest",
     QT_TRANSLATE_NOOP("KRecentvisitContainter", "In the cloud and on this computer")},
    {"filedialog_state_cloud", QT_TRANSLATE_NOOP("KRecentvisitContainter", "Only in the cloud")},
    {"filedialog_state_differs",
     QT_TRANSLATE_NOOP("KRecentvisitContainter", "The version in the cloud is different")},
    {"filedialog_state_downloading",
     QT_TRANSLATE_NOOP("KRecentvisitContainter", "Downloading. Click to cancel")},
};

} // namespace

void RecentFilesModel::add(const RecordInfo& record)
{
    const auto place =
        std::lower_bound(m_rows.begin(), m_rows.end(), record.time,
                         [](const Row& row, const QDateTime& time) { return row.record.time > time; });
    const int index = int(place - m_rows.begin());
    KCoreApplication* const application = corvane::application();
    const int wanted = application ? int(application->getRecentFilesMaxCount()) : 0;
    const int maximum = wanted > 0 ? wanted : UsualMaximum;
    if (index >= maximum)
        return;
    Row row;
    row.record = record;
    row.state = stateOf(record);
    if (KOnlineFileConfigMgr* const online = application ? application->onlineFileConfigMgr() : nullptr)
        row.onlineIcon = online->GetFileSvgIconFromMap(QFileInfo(record.fileName).suffix());
    beginInsertRows({}, index, index);
    m_rows.insert(index, row);
    endInsertRows();
    if (m_rows.size() > maximum) {
        beginRemoveRows({}, maximum, m_rows.size() - 1);
        m_rows.resize(maximum);
        endRemoveRows();
    }
}

void RecentFilesModel::remove(const RecordInfo& record)
{
    const auto found = std::find_if(m_rows.begin(), m_rows.end(), [&](const Row& row) {
        return record.recordType == CloudRecord ? row.record.cloudFileId == record.cloudFileId
                                                : row.record.path == record.path;
    });
    if (found == m_rows.end())
        return;
    const int index = int(found - m_rows.begin());
    beginRemoveRows({}, index, index);
    m_rows.remove(index);
    endRemoveRows();
}

void RecentFilesModel::clear()
{
    beginResetModel();
    m_rows.clear();
    endResetModel();
}

QModelIndex RecentFilesModel::find(const QString& cloudFileId) const
{
    const auto found = std::find_if(m_rows.begin(), m_rows.end(), [&](const Row& row) {
        return !cloudFileId.isEmpty() && row.record.cloudFileId == cloudFileId;
    });
    return found == m_rows.end() ? QModelIndex() : index(int(found - m_rows.begin()), 0);
}

void RecentFilesModel::change(const QModelIndex& index, const Row& row)
{
    m_rows[index.row()] = row;
    Q_EMIT dataChanged(index.siblingAtColumn(0), index.siblingAtColumn(ColumnCount - 1));
}

int RecentFilesModel::rowCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : m_rows.size();
}

int RecentFilesModel::columnCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : int(ColumnCount);
}

QString RecentFilesModel::textOf(const Row& row, int column) const
{
    const RecordInfo& record = row.record;
    switch (column) {
    case Name:
        return record.fileName;
    case Location: {
        const QString teams = "团队文档/";
        if (!isPlaceShown(record))
            return {};
        if (KThirdCloudIpc::isOtherCloudPath(record.path))
            return KThirdCloudLeftbar::driveNameOf(
                KThirdCloudIpc::instance()->sourceOfCachePath(record.folder));
        if (record.recordType != CloudRecord)
            return record.folder;
        return record.cloudLocation.startsWith(teams) ? record.cloudLocation.mid(teams.size())
                                                      : record.cloudLocation;
    }
    case Size:
        return record.hasNoSize ? QString() : formatFileSize(record.size);
    case Time:
        return formatFileTime(record.time);
    default:
        return {};
    }
}

QIcon RecentFilesModel::iconFor(const Row& row) const
{
    return row.onlineIcon.isNull() ? fileIconFor(this, QFileInfo(row.record.fileName)) : row.onlineIcon;
}

void RecentFilesModel::onIconGot(const QIcon&)
{
    if (!m_rows.isEmpty())
        Q_EMIT dataChanged(index(0, Name), index(m_rows.size() - 1, Name), {Qt::DecorationRole});
}

QVariant RecentFilesModel::data(const QModelIndex& index, int role) const
{
    if (!index.isValid())
        return {};
    const Row& row = m_rows[index.row()];
    const StateLook& look = StateLooks[isPlaceShown(row.record) ? row.state : NoState];
    switch (role) {
    case Qt::DisplayRole:
        return textOf(row, index.column());
    case Qt::DecorationRole:
        if (index.column() == Name)
            return iconFor(row);
        return index.column() == State && look.icon ? KDrawHelper::loadIcon(look.icon) : QVariant();
    case Qt::ToolTipRole:
        return index.column() == State ? Text::tr(look.text) : plainToolTip(textOf(row, index.column()));
    case Qt::AccessibleTextRole:
        return index.column() == State ? Text::tr(look.text) : QVariant();
    case Qt::ForegroundRole:
        if (!row.record.isAvailable && index.column() <= Location)
            return QApplication::palette().brush(QPalette::Disabled, QPalette::Text);
        return {};
    default:
        return {};
    }
}

QVariant RecentFilesModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation != Qt::Horizontal || role != Qt::DisplayRole)
        return {};
    switch (section) {
    case Name:
        return Text::tr("name");
    case Location:
        return Text::tr("path");
    case Size:
        return Text::tr("size");
    case Time:
        return Text::tr("modifytime");
    default:
        return {};
    }
}

#include "moc_RecentFilesModel.cpp"
