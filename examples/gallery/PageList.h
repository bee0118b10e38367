#pragma once

#include <QWidget>

class NuvoLineEditor;
class QListWidget;

// The gallery's pages in their groups, and a field above that leaves only those with the typed words.
class PageList : public QWidget
{
    Q_OBJECT

public:
    PageList();

    void setCurrentPage(int index);

Q_SIGNALS:
    void pageChosen(int index);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void fill();
    void chooseCurrent();

    NuvoLineEditor* m_search;
    QListWidget* m_list;
    int m_currentPage = 0;
};
