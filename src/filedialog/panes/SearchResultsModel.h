#pragma once

#include "filedialog/panes/IKSearchEngine.h"

#include <QAbstractTableModel>
#include <QDateTime>
#include <QSet>
#include <QTimer>

// The files that a search has found. Sizes and times are read in the background, for visible rows only.
class SearchResultsModel : public QAbstractTableModel
{
    Q_OBJECT

public:
    enum Column { Name, Path, Type, Size, Time, ColumnCount };
    struct Facts
    {
        qint64 size = 0;
        QDateTime time;
    };

    explicit SearchResultsModel(QObject* parent = nullptr);

    void setResults(const QVector<KSearchResult>& results);
    // Allows the user to choose files with these lower-case suffixes only. Without a call, all can be chosen.
    void addOpenableExtensions(const QStringList& suffixes) { m_openable += suffixes; }
    QString pathAt(int row) const;
    void setFacts(int search, const QVector<QPair<int, Facts>>& facts);

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    bool isOpenable(int row) const;
    const Facts* factsOf(int row) const;
    void lookUp();

    QVector<KSearchResult> m_results;
    QStringList m_openable;
    int m_search = 0; // the search's number; answers to earlier searches are ignored
    QHash<int, Facts> m_facts;
    mutable QVector<int> m_wanted;
    mutable QSet<int> m_asked;
    mutable QTimer m_lookUp;
};
