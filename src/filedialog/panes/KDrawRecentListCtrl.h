#pragma once

#include "filedialog/panes/RecentFilesModel.h"
#include "platform/Export.h"

#include <QTreeView>

#include <memory>

class QSortFilterProxyModel;
class RemovedRows;
namespace vek::zarn {
class CloudItem;
class DownloadCloudFileResult;
} // namespace vek::zarn

// The list of recent files. A file that is only in the cloud is downloaded before it can be opened, which the
// cloud service does and tells about.
class CORVANE_EXPORT KDrawRecentListCtrl : public QTreeView
{
    Q_OBJECT

public:
    explicit KDrawRecentListCtrl(QWidget* parent = nullptr);
    ~KDrawRecentListCtrl() override;

    void addRecord(const RecordInfo& record);
    void removeRecord(const RecordInfo& record);
    void clear();
    // A program such as "vek", or "all".
    void setTypeFilter(const QString& key);
    int shownCount() const;

    // Null when no row is selected.
    const RecentFilesModel::Row* selectedRow() const;
    // Nothing changes when the file isn't listed.
    void selectRecord(const RecordInfo& record);
    void openSelected();
    void downloadSelected();

Q_SIGNALS:
    void rowSelected();
    // The selected file can be opened now.
    void confirmed();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;

private Q_SLOTS:
    // The cloud service finds both by their names.
    void onDownloadFileFromCloud(bool ok, const QString& callId,
                                 const vek::zarn::DownloadCloudFileResult& result);
    void onRecentFileStateChanged(const QVector<vek::zarn::CloudItem>& items);

private:
    void openItem(const QModelIndex& index);
    void cancelDownload(const QModelIndex& index);
    void openArrived(const QModelIndex& source);
    QModelIndex selectedIndex() const; // in m_files

    RecentFilesModel* const m_files;
    QSortFilterProxyModel* const m_shown;
    const RemovedRows* const m_removals;
    QString m_wantedFile; // is opened as soon as it is here
};
