#pragma once

#include "filedialog/panes/IKSearchEngine.h"
#include "platform/Export.h"

#include <QTimer>
#include <QTreeView>

class Announcement;
class EmptyNotice;
class SearchResultsModel;

// The list of files that a search has found.
class CORVANE_EXPORT KDrawSearchListCtrl : public QTreeView
{
    Q_OBJECT

public:
    explicit KDrawSearchListCtrl(QWidget* parent = nullptr);

    // Empties the list for a new search.
    void setKeyword(const QString& text);
    void setResults(const QVector<KSearchResult>& results);
    void addOpenableExtensions(const QStringList& suffixes);
    QStringList selectedPaths() const;

Q_SIGNALS:
    void confirmed();

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    SearchResultsModel* const m_results;
    EmptyNotice* const m_notice;
    Announcement* const m_count; // of the files that were found
    QTimer m_counting;
    QString m_keyword;
};
