#pragma once

#include <QWidget>

class PageHeader;
class PageList;
class QStackedWidget;

// The gallery's window: the list of pages on the left, the chosen page beside it. Pages are created when
// first shown.
class GalleryWindow : public QWidget
{
    Q_OBJECT

public:
    GalleryWindow();

    void showPage(int index);
    // Makes the window as tall as the shown page, within limits, so that an image holds all of it. Returns
    // whether the page is also narrow enough.
    bool fitPage();
    // Scrolls to the next part of a page that is too long for the window. Returns false at the end of the
    // page.
    bool scrollOn();
    // Returns an image of the page without the list.
    QImage pagePicture();

private:
    QWidget* createSkinBox();

    PageList* m_list;
    PageHeader* m_header;
    QStackedWidget* m_stack;
};
