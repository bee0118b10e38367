#pragma once

#include "filedialog/panes/IKSearchEngine.h"
#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class KDrawSearchListCtrl;
class KImagePlayDlg;
class KSearchCtrl;
class PaneDialog;
class QWidget;

// The file search of the file dialog, with its field and its list of results. The program's IKSearchEngine
// finds the files.
class CORVANE_EXPORT KSearchEngine : public QObject
{
    Q_OBJECT

public:
    // Creates the field and the list, of which the dialog takes ownership. The dialog must outlive the
    // object.
    explicit KSearchEngine(PaneDialog* dialog);

    // Returns whether the program can search.
    bool isAvailable();
    // Cancels the search and empties the field. Call when the dialog shows something else.
    void reset();
    // Cancels the search and lets the dialog show the earlier page again.
    void end();

    KSearchCtrl* searchBox() const { return m_box; }
    KDrawSearchListCtrl* resultList() const { return m_list; }

private Q_SLOTS:
    void onSearchInitialized();
    void onSearchDataChanged();
    void onGetSearchFileCount(int count);
    void onGetSearchFileResult(const QVector<KSearchResult>& files);

private:
    void search(const QString& text);
    void runQuery();
    void fail();

    PaneDialog* const m_dialog;
    KSearchCtrl* const m_box;
    KDrawSearchListCtrl* const m_list;
    KImagePlayDlg* const m_waiting;
    QPointer<IKSearchEngine> m_component;
    bool m_isStarting = false;
    QString m_query;
};
