#pragma once

#include "web/containers/webdialogs/KxCommonWebDragableWidget.h"

namespace corvane {

// A window that shows one web page. It is in the desktop's window list, fills the screen when it is maximised
// and has the usual window menu in the page's title area. Subclasses provide the JavaScript object.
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

// Returns the area of the widget's screen without the desktop's panels.
CORVANE_EXPORT QRect getMonitorWorkArea(const QWidget* widget);

} // namespace corvane
