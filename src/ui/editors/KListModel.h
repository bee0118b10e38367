#pragma once

#include <QAbstractListModel>

// A list model of records of type T. Derived classes implement data().
template<typename T>
class KListModel : public QAbstractListModel
{
public:
    explicit KListModel(QObject* parent = nullptr)
        : QAbstractListModel(parent)
    {}

    int rowCount(const QModelIndex& parent = QModelIndex()) const override
    {
        return parent.isValid() ? 0 : m_rows.size();
    }

    void append(const T& row) { append(QList<T>{row}); }
    void append(const QList<T>& rows) { insertList(m_rows.size(), rows); }
    void prepend(const T& row) { prepend(QList<T>{row}); }
    void prepend(const QList<T>& rows) { insertList(0, rows); }
    // Inserts a record. If `row` is out of range, inserts it at the nearest end of the list.
    void insert(int row, const T& value) { insert(row, QList<T>{value}); }
    void insert(int row, const QList<T>& rows) { insertList(qBound(0, row, m_rows.size()), rows); }
    // Inserts default-constructed records.
    bool insertRows(int row, int count, const QModelIndex& parent = QModelIndex()) override
    {
        if (count < 1 || parent.isValid() || row < 0 || row > m_rows.size())
            return false;
        QList<T> rows;
        rows.reserve(count);
        for (int i = 0; i < count; ++i)
            rows.append(T());
        insertList(row, rows);
        return true;
    }

    // Removes the rows from `first` to `last`, by default to the end. Does nothing if they don't exist.
    void remove(int first, int last)
    {
        if (last == -1)
            last = m_rows.size() - 1;
        if (first < 0 || first > last || last >= m_rows.size())
            return;
        beginRemoveRows(QModelIndex(), first, last);
        m_rows.erase(m_rows.begin() + first, m_rows.begin() + last + 1);
        endRemoveRows();
    }
    // Removes the first record that is equal to value.
    void remove(const T& value) { removeAt(m_rows.indexOf(value)); }
    // Removes the rows one after the other. Each number is the row's position at the time when it is removed.
    void remove(const QList<int>& rows)
    {
        for (const int row : QList<int>(rows))
            removeAt(row);
    }
    void removeAll() { remove(0, -1); }
    void removeAt(int row)
    {
        if (row >= 0)
            remove(row, row);
    }
    T takeAt(int row)
    {
        const T value = m_rows.at(row);
        removeAt(row);
        return value;
    }

    // Returns the record, without notifying views of changes to it. The reference is valid until the list
    // changes.
    T& rowAt(int row) { return m_rows[row]; }

protected:
    const T& constRowAt(int row) const { return m_rows.at(row); }

private:
    void insertList(int row, const QList<T>& rows)
    {
        if (rows.isEmpty())
            return;
        beginInsertRows(QModelIndex(), row, row + rows.size() - 1);
        if (row == m_rows.size()) {
            m_rows.append(rows);
        } else if (rows.size() == 1) {
            m_rows.insert(row, rows.first());
        } else {
            QList<T> all = m_rows.mid(0, row);
            all.append(rows);
            all.append(m_rows.mid(row));
            m_rows.swap(all);
        }
        endInsertRows();
    }

    QList<T> m_rows;
};
