#pragma once

#include <QWidget>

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
    // Makes the window as tall as the shown page, within limits, so that a picture holds all of it.
    void fitPage();
    // The shown page alone, as painted.
    QImage pagePicture();

private:
    QWidget* createSkinBox();

    PageList* m_list;
    QStackedWidget* m_stack;
};
