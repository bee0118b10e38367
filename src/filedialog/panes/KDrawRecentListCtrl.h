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

// The list of recent files. Before the user opens a file that is only in the cloud, the cloud service
// downloads it.
class CORVANE_EXPORT KDrawRecentListCtrl : public QTreeView
{
    Q_OBJECT

public:
    explicit KDrawRecentListCtrl(QWidget* parent = nullptr);
    ~KDrawRecentListCtrl() override;

    void addRecord(const RecordInfo& record);
    void removeRecord(const RecordInfo& record);
    void clear();
    // Shows only the files of a program such as "vek", or "all".
    void setTypeFilter(const QString& key);
    int shownCount() const;

    // Returns the selected row, or null if there is none.
    const RecentFilesModel::Row* selectedRow() const;
    // Selects the file if it is listed.
    void selectRecord(const RecordInfo& record);
    // Selects the latest file with this name, unless a file with this name is already selected.
    void selectName(const QString& name);
    void openSelected();
    void downloadSelected();

Q_SIGNALS:
    void rowSelected();
    // Emitted when the user opens the selected file and it is available.
    void confirmed();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;

private Q_SLOTS:
    // Called by name, like the slot below it, by the cloud service.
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
    QString m_wantedFile; // is opened when it is downloaded
};
