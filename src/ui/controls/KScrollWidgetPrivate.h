/*
 * Holds the state that scrolling works on: the frame, the content, both arrows, the animation and
 * the current offset, with flags for how arrows and wheel behave.
 */
#pragma once

#include "ui/controls/KScrollFrame.h"
#include "ui/controls/KScrollWidget.h"
#include "ui/controls/KScrollWidgetArrow.h"
#include "ui/gestures/KxGestureSink.h"

#include <QPointer>
#include <QPropertyAnimation>

#include <optional>

// Private members of KScrollWidget, shared by its source files.
class KScrollWidget::Private
{
public:
    Private(KScrollWidget* widget, DirectionType direction, QWidget* content)
        : gestureSink(widget)
        , direction(direction)
        , content(content)
    {}

    bool isRunning() const { return animation.state() == QAbstractAnimation::Running; }
    // Doesn't touch the pointer of a hidden arrow, so `arrow` may be null if isShown is false.
    int sizeOf(const KScrollWidgetArrow* arrow, bool isShown) const
    {
        return isShown ? arrow->arrowSize() : 0;
    }

    KxGestureSink gestureSink;
    const DirectionType direction;
    KScrollFrame* frame = nullptr;
    // Becomes null if the content is deleted elsewhere, so check it before use. The same holds for
    // the arrows.
    QPointer<QWidget> content;
    QPointer<KScrollWidgetArrow> previousArrow, nextArrow;
    QWidget* startSpacer = nullptr;
    QWidget* endSpacer = nullptr;
    QPropertyAnimation animation;
    // setContentOffset() keeps this at 0 or below; it is negative once the strip is scrolled.
    int contentOffset = 0;
    int step = 30;
    double wheelRate = 1;
    QPoint arrowOffset;
    // Whether the arrows are shown. Empty until the strip has a size.
    std::optional<bool> arrowsShown;
    bool previousShown = false;
    bool arrowsInLayout = false;
    bool ignoresWheel = false;
    bool autoDetectLayout = false;
    bool delaysArrows = false;
    bool updatesArrows = true;
    bool isUpdatingArrows = false;
    bool isResizePending = false;
};
