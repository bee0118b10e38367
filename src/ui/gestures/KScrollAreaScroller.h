#pragma once

#include "ui/gestures/KWidgetScroller.h"

#include <memory>

class QAbstractScrollArea;

// Lets a finger throw, stop and pull the content of a scroll area. Owned by the area. Item views then scroll
// by pixels and keep their selection while scrolling.
class CORVANE_EXPORT KScrollAreaScroller : public KWidgetScroller
{
    Q_OBJECT

public:
    explicit KScrollAreaScroller(QAbstractScrollArea* area);
    ~KScrollAreaScroller() override;

    static void grabGesture(QAbstractScrollArea* area);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void grabGestureForScrollArea();
    void setupViewport(QWidget* viewport);

    class Private;
    const std::unique_ptr<Private> d;
};
