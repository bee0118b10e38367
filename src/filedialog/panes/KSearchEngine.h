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

// The search of the file dialog: a field and a list of what was found, which the dialog puts into their
// places. The program's own search does the work.
class CORVANE_EXPORT KSearchEngine : public QObject
{
    Q_OBJECT

public:
    // The dialog outlives it and owns the two widgets.
    explicit KSearchEngine(PaneDialog* dialog);

    // Whether the program can search.
    bool isAvailable();
    // Forgets what was searched, when something else is shown.
    void reset();
    // Gives the files their place back.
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
