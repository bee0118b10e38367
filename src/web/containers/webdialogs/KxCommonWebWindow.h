#pragma once

#include "web/containers/webdialogs/KxCommonWebDragableWidget.h"

namespace corvane {

// An ordinary window that is a page: it stands in the desktop's list of windows, becomes as large as the
// screen allows, and has the usual menu where its title would be. Subclasses say what the page talks to.
class CORVANE_EXPORT KxCommonWebWindow : public KxCommonWebDragableWidget
{
    Q_OBJECT

public:
    KxCommonWebWindow(QWidget* parent, bool resizable, bool closeButtonVisible, int shadowWidth);

protected:
    void initWebView() override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    void showSystemMenu(const QPoint& position);
};

// What panels leave free on the widget's screen.
CORVANE_EXPORT QRect getMonitorWorkArea(const QWidget* widget);

} // namespace corvane
