#pragma once

#include "apps/services/RecentRecords.h"

#include <QAbstractTableModel>
#include <QIcon>

// The recent files, the latest first. Shows for each file whether it is on this machine or in the cloud.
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
        // Whether the cloud service opens the file without downloading it.
        bool opensWithoutCopy = false;
        QIcon onlineIcon; // null if programs on this machine open the file
    };

    using QAbstractTableModel::QAbstractTableModel;

    // Adds a file. If there are too many, removes the oldest one.
    void add(const RecordInfo& record);
    void remove(const RecordInfo& record);
    void clear();
    const Row& row(const QModelIndex& index) const { return m_rows[index.row()]; }
    // Returns the file's index, or an invalid one if the file isn't listed.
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
