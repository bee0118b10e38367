#pragma once

#include <QWidget>

class Page;
class QLabel;

// The title of a page, its summary, and the classes that it shows.
class PageHeader : public QWidget
{
public:
    PageHeader();

    void setPage(const Page& page);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void applySkin();

    QLabel* const m_title;
    QLabel* const m_summary;
    QLabel* const m_classes;
};
