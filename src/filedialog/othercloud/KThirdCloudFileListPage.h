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

// The folders and files of another provider's drive, in which the user chooses a file to open, or a folder
// and a name to save.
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
    // Offers the filters, in which descriptions and patterns alternate, separated by "|". `index` counts from
    // 1. If the chosen filter includes every file, a saved name gets defaultExtension.
    void setFilter(const QString& filters, int index, const QString& defaultExtension = {});
    // Returns the number of the chosen filter, counting from 1.
    int filterIndex() const;
    void setFileName(const QString& name);
    // Shows the content of the folder that was requested, or nothing if the request has failed.
    void setItems(const QList<K3rdCloud::KCloudFileItemInfo>& items);
    void resetNavigation();
    // Gives the focus to the name if the user saves, otherwise to the list.
    void takeFocus();
    bool historyEmpty() const { return m_folders.isEmpty(); }
    // Returns the folder's path in the drive, such as "Plans/Old". It is empty for the drive itself.
    QString currentPath() const;
    // Returns whether the document can be saved at the path on this machine. If the open folder already
    // contains a file with its name, asks the user.
    bool mayWrite(const QString& path);

public Q_SLOTS:
    void onOpenParentFolder();
    void onOkBtnClicked();

Q_SIGNALS:
    void sig_openFolder(const QString& folderId);
    void sig_cancelBtnClicked();
    void fileChosen(const K3rdCloud::KCloudFileItemInfo& file);
    void placeChosen(const QString& folderId, const QString& name);

private:
    // Returns the selected file or folder, or null if nothing is selected.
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
    QVector<Folder> m_folders; // from the drive to the one that is shown
    QString m_filters;
    QString m_defaultExtension;
    bool m_isDownload = true;
    QPointer<QWidget> m_substitute; // has the focus while the list is disabled
};
