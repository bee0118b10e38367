#pragma once

#include "apps/services/RecentRecords.h"

#include <QAbstractTableModel>
#include <QIcon>

// Recent files, the latest first, and where each is: on this machine, in the cloud, or on its way.
class RecentFilesModel : public QAbstractTableModel
{
    Q_OBJECT

public:
    enum Column { Name, State, Location, Size, Time, ColumnCount };
    enum SyncState { NoState, Newest, OnlyInCloud, Differs, Downloading };

    struct Row
    {
        RecordInfo record;
        SyncState state = NoState;
        QString taskId; // of the download
        // The cloud service opens the file without a copy here.
        bool opensWithoutCopy = false;
        QIcon onlineIcon; // null for what programs open
    };

    using QAbstractTableModel::QAbstractTableModel;

    // The oldest ones go when there are too many.
    void add(const RecordInfo& record);
    void remove(const RecordInfo& record);
    void clear();
    const Row& row(const QModelIndex& index) const { return m_rows[index.row()]; }
    // Invalid for a file that isn't listed.
    QModelIndex find(const QString& cloudFileId) const;
    void change(const QModelIndex& index, const Row& row);

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    QString textOf(const Row& row, int column) const;
    QIcon iconFor(const Row& row) const;

    QVector<Row> m_rows;
};

// As lists of the file dialog show sizes: "3KB", "1.25MB".
QString formatFileSize(qint64 size);
