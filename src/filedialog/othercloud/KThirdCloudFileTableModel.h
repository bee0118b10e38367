#pragma once

#include "filedialog/othercloud/KThirdCloudIpc.h"

#include <QAbstractTableModel>
#include <QSortFilterProxyModel>

// The files and folders in a folder of another provider's drive.
class KThirdCloudFileTableModel : public QAbstractTableModel
{
    Q_OBJECT

public:
    enum Column { Name, Modified, Type, Size, ColumnCount };

    using QAbstractTableModel::QAbstractTableModel;

    void setItems(const QList<K3rdCloud::KCloudFileItemInfo>& items);
    const K3rdCloud::KCloudFileItemInfo& item(const QModelIndex& index) const { return m_items[index.row()]; }
    // Returns the file or folder with the name, or null if there is none.
    const K3rdCloud::KCloudFileItemInfo* find(const QString& name) const;

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    QList<K3rdCloud::KCloudFileItemInfo> m_items;
};

// Shows the folders of a KThirdCloudFileTableModel, and only its files of one type.
class KThirdCloudFileTableProxyModel : public QSortFilterProxyModel
{
public:
    using QSortFilterProxyModel::QSortFilterProxyModel;

    void setPatterns(const QStringList& patterns);

protected:
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override;

private:
    QStringList m_patterns;
};
