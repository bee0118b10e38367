#pragma once

#include "filedialog/othercloud/KThirdCloudIpc.h"

#include <QPointer>
#include <QVector>
#include <QWidget>

class KThirdCloudFileTableModel;
class KThirdCloudFileTableProxyModel;
class NuvoButton;
class NuvoComboBox;
class NuvoLineEditor;
class QTreeView;

// The folders and files of another provider's drive: a file is chosen to open it, or a folder and a name to
// save there.
class CORVANE_EXPORT KThirdCloudFileListPage : public QWidget
{
    Q_OBJECT

public:
    struct Folder
    {
        QString id; // empty for the drive itself
        QString name;
    };

    explicit KThirdCloudFileListPage(QWidget* parent = nullptr);

    void setDownloadMode(bool isDownload);
    // Descriptions and patterns by turns, separated by "|"; the index counts from 1.
    void setFilter(const QString& filters, int index);
    void setFileName(const QString& name);
    // What was asked for is there, or never comes.
    void setItems(const QList<K3rdCloud::KCloudFileItemInfo>& items);
    void resetNavigation();
    bool historyEmpty() const { return m_folders.isEmpty(); }
    // From the drive on, such as "Plans/Old"; empty for the drive itself.
    QString currentPath() const;

public Q_SLOTS:
    void onOpenParentFolder();
    void onOkBtnClicked();

Q_SIGNALS:
    void sig_openFolder(const QString& folderId);
    void sig_cancelBtnClicked();
    void fileChosen(const K3rdCloud::KCloudFileItemInfo& file);
    void placeChosen(const QString& folderId, const QString& name);

private:
    // Null when nothing is selected.
    const K3rdCloud::KCloudFileItemInfo* selected() const;
    void onSelected();
    void enter(const K3rdCloud::KCloudFileItemInfo& folder);
    void load();
    void chooseName();

    KThirdCloudFileTableModel* const m_files;
    KThirdCloudFileTableProxyModel* const m_shown;
    QTreeView* const m_list;
    NuvoLineEditor* const m_name;
    NuvoComboBox* const m_type;
    NuvoButton* const m_confirm;
    QVector<Folder> m_folders; // the one that is shown is the last
    QString m_filters;
    bool m_isDownload = true;
    QPointer<QWidget> m_substitute; // has the keyboard while the list waits
};
