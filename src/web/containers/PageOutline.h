#pragma once

#include <QWidget>

// The outline of a window that shows a page, with the round corners of native dialogs: a line above the page,
// which has square corners itself, and the window's mask. A child of the window.
class PageOutline : public QWidget
{
public:
    explicit PageOutline(QWidget* window);

    // Updates the outline. Call when the window's size or state has changed. If isWanted is false, or the
    // window is maximised or part of another one, it has no outline.
    void fit(bool isWanted);

protected:
    void paintEvent(QPaintEvent* event) override;
};
