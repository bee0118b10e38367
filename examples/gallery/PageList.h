#pragma once

#include <QWidget>

class NuvoLineEditor;
class QListWidget;

// The list of the gallery's pages, with a search field above it.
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
