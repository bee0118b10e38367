#pragma once

#include <QWidget>

class Page;
class QLabel;

// The title of a page, what it shows, and the classes to use for that.
class PageHeader : public QWidget
{
public:
    PageHeader();

    void setPage(const Page& page);

private:
    void applySkin();

    QLabel* const m_title;
    QLabel* const m_summary;
    QLabel* const m_classes;
};
