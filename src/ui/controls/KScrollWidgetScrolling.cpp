/*
 * Works out how far the content of a strip has to move and moves it. Offsets run from 0 at the
 * start down to the negative getIdealOffset() at the end. Arrows, wheel and focus changes derive a
 * new offset from targetOffset() and pass it to scrollTo(), which limits it and starts the
 * animation; a pan stops the animation and sets the offset directly. Item positions are compared
 * with visiblePart(), which leaves out the space that the arrows take at a given offset.
 */
#include "ui/controls/KScrollWidgetPrivate.h"

#include "ui/gestures/KxGesture.h"

#include <QApplication>
#include <QBoxLayout>
#include <QStyle>
#include <QWheelEvent>

#include <algorithm>

// Lengths are measured along the strip, and positions from its start. In layouts from right to left, a row
// starts at its right end.

int KScrollWidget::along(const QSize& size) const
{
    return d->direction == Vertical ? size.height() : size.width();
}

QSize KScrollWidget::sized(int length, int thickness) const
{
    return d->direction == Vertical ? QSize(thickness, length) : QSize(length, thickness);
}

int KScrollWidget::contentLength() const
{
    // An invalid hint of -1 gives way to the minimum size, so the length doesn't become negative.
    return d->content ? along(d->content->minimumSizeHint().expandedTo(d->content->minimumSize())) : 0;
}

// The end is exclusive, hence the + 1 to QRect's inclusive edges. In a mirrored row, an item at x
// = 340 with a width of 60 in content of 400 has the range 0 to 60. The content must exist and
// contain the widget.
KScrollWidget::Range KScrollWidget::rangeOf(const QWidget* widget) const
{
    const QRect rect(widget->mapTo(d->content, QPoint()), widget->size());
    if (d->direction == Vertical)
        return {rect.top(), rect.bottom() + 1};
    const QRect visual = QStyle::visualRect(layoutDirection(), d->content->rect(), rect);
    return {visual.left(), visual.right() + 1};
}

int KScrollWidget::getIdealOffset() const
{
    if (!d->content || !d->previousArrow || !d->nextArrow)
        return 0;
    // Positive if the content is shorter than the strip. With a strip of 300, content of 500 and
    // arrows of 20, the result is -200 if the arrows are over the content, and -220 if they are
    // beside it.
    const int spare = along(size()) - contentLength();
    // At the end, only the previous arrow is visible.
    return spare < 0 && d->arrowsInLayout ? spare - d->previousArrow->arrowSize() : spare;
}

void KScrollWidget::getArrowVisible(int offset, bool& previousVisible, bool& nextVisible) const
{
    const int end = getIdealOffset();
    previousVisible = end < 0 && offset < 0;
    nextVisible = end < 0 && offset > end;
}

bool KScrollWidget::getArrorwVisibleState() const
{
    return d->arrowsShown.value_or(false);
}

// The result is in content positions. With a strip of 300, arrows of 20 and an offset of -100
// where both arrows show, it is 120 to 380 for arrows over the content and 100 to 360 for arrows
// beside it.
KScrollWidget::Range KScrollWidget::visiblePart(int offset) const
{
    bool hasPrevious = false;
    bool hasNext = false;
    getArrowVisible(offset, hasPrevious, hasNext);
    const int previous = d->sizeOf(d->previousArrow, hasPrevious);
    const int next = d->sizeOf(d->nextArrow, hasNext);
    const int start = d->arrowsInLayout ? 0 : previous;
    return {start - offset, along(size()) - next - (d->arrowsInLayout ? previous : 0) - offset};
}

// Puts the item's start right behind the previous arrow. With arrows of 20 over the content, a
// start of 120 gives -100, while a start of 40 gives -20 and therefore 0. Both arrows must exist.
int KScrollWidget::offsetForStart(int start) const
{
    const int arrow = d->previousArrow->arrowSize();
    const int offset = (d->arrowsInLayout ? 0 : arrow) - start;
    // If the rest fits into the arrow's place, scroll to the start instead.
    return offset >= -arrow ? 0 : qMax(offset, getIdealOffset());
}

// Puts the item's end right before the next arrow, assuming that both arrows show. With a strip of
// 300, content of 500 and arrows of 20 over it, an end of 400 gives -120. An end of 470 gives
// -190, which is within an arrow's length of the last offset, so the result is -200: the next
// arrow disappears there and frees its place.
int KScrollWidget::offsetForEnd(int end) const
{
    const int previous = d->arrowsInLayout ? d->previousArrow->arrowSize() : 0;
    const int offset = along(size()) - previous - d->nextArrow->arrowSize() - end;
    const int last = getIdealOffset();
    return offset - last <= d->nextArrow->arrowSize() ? last : qMin(offset, 0);
}

// Items.

QBoxLayout* KScrollWidget::getContentLayout() const
{
    QLayout* const layout = d->content ? d->content->layout() : nullptr;
    if (!layout || !d->autoDetectLayout)
        return qobject_cast<QBoxLayout*>(layout);
    // Accepts a layout in the strip's direction that directly holds at least two widgets. Spacers
    // and nested layouts don't count.
    const auto runsAlong = [this](const QBoxLayout* candidate) {
        const QBoxLayout::Direction direction = candidate->direction();
        const bool isColumn = direction == QBoxLayout::TopToBottom || direction == QBoxLayout::BottomToTop;
        int widgets = 0;
        for (int index = 0; index < candidate->count(); ++index)
            widgets += candidate->itemAt(index)->widget() != nullptr;
        return isColumn == (d->direction == Vertical) && widgets > 1;
    };
    // The content's own layout goes first, so it wins over nested ones that fit as well.
    QList<QBoxLayout*> candidates = layout->findChildren<QBoxLayout*>();
    if (auto* const own = qobject_cast<QBoxLayout*>(layout))
        candidates.prepend(own);
    const auto found = std::find_if(candidates.cbegin(), candidates.cend(), runsAlong);
    return found == candidates.cend() ? nullptr : *found;
}

std::vector<KScrollWidget::Range> KScrollWidget::visibleItems() const
{
    std::vector<Range> items;
    const QBoxLayout* const layout = getContentLayout();
    for (int index = 0; layout && index < layout->count(); ++index) {
        // isHidden() is used because isVisible() would also be false for items of a strip that
        // isn't shown yet.
        const QWidget* const widget = layout->itemAt(index)->widget();
        if (widget && !widget->isHidden())
            items.push_back(rangeOf(widget));
    }
    // scrollStep() searches by rising position, but a layout from bottom to top lists its items
    // the other way round.
    std::sort(items.begin(), items.end(), [](Range a, Range b) { return a.start < b.start; });
    return items;
}

// Scrolling.

int KScrollWidget::contentOffset() const
{
    return d->contentOffset;
}

void KScrollWidget::setContentOffset(int offset)
{
    // qMin() comes last so that content that fits, with its positive getIdealOffset(), ends up at
    // 0.
    d->contentOffset = qMin(0, qMax(offset, getIdealOffset()));
    placeContent();
}

void KScrollWidget::placeContent()
{
    if (!d->content)
        return;
    const QSize room = d->frame->size();
    const int thickness = d->direction == Vertical ? room.width() : room.height();
    // Content that is shorter than the frame is stretched to fill it.
    d->content->resize(sized(qMax(along(room), contentLength()), thickness));
    if (d->direction == Vertical)
        d->content->move(0, d->contentOffset);
    else if (layoutDirection() == Qt::RightToLeft)
        d->content->move(room.width() - d->content->width() - d->contentOffset, 0);
    else
        d->content->move(d->contentOffset, 0);
}

// Steps are added to where a running animation will end, so that fast input adds up: two wheel
// turns of -120 at a rate of 1 lead from 0 to -240, even if the second comes early.
int KScrollWidget::targetOffset() const
{
    return d->isRunning() ? d->animation.endValue().toInt() : d->contentOffset;
}

void KScrollWidget::scrollTo(int offset)
{
    offset = qMin(0, qMax(offset, getIdealOffset()));
    if (offset == targetOffset())
        return;
    d->animation.stop();
    // The arrows are set for the target before the animation starts, not for the positions on the
    // way.
    updateArrowDisplay(offset, true);
    d->animation.setStartValue(d->contentOffset);
    d->animation.setEndValue(offset);
    Q_EMIT scrollStart();
    d->animation.start();
}

void KScrollWidget::scrollBack()
{
    // The strip may have been resized meanwhile.
    setContentOffset(d->contentOffset);
    updateArrowDisplay(d->contentOffset, true);
    Q_EMIT scrollFinished();
}

void KScrollWidget::scrollToEnd()
{
    scrollTo(getIdealOffset());
}

// Brings the nearest item that is cut off fully into view. With a strip of 300, arrows of 20 over
// the content and five items of 100, the visible part at offset 0 ends at 280. The third item ends
// at 300, so the strip scrolls to -20. For the outermost items it goes to the very end or start,
// which also shows any margin there.
void KScrollWidget::scrollStep(bool forward)
{
    if (!d->previousArrow || !d->nextArrow)
        return;
    const int offset = targetOffset();
    const std::vector<Range> items = visibleItems();
    if (items.empty()) {
        scrollTo(offset + (forward ? -d->step : d->step));
        return;
    }
    const Range visible = visiblePart(offset);
    if (forward) {
        const auto next = std::find_if(items.begin(), items.end(),
                                       [&](const Range& item) { return item.end > visible.end; });
        scrollTo(next == items.end() || next == items.end() - 1 ? getIdealOffset() : offsetForEnd(next->end));
    } else {
        const auto previous = std::find_if(items.rbegin(), items.rend(),
                                           [&](const Range& item) { return item.start < visible.start; });
        scrollTo(previous == items.rend() || previous == items.rend() - 1 ? 0
                                                                          : offsetForStart(previous->start));
    }
}

void KScrollWidget::prevButtonClicked()
{
    scrollStep(false);
    Q_EMIT scrollRequested(false);
}

void KScrollWidget::nextButtonClicked()
{
    scrollStep(true);
    Q_EMIT scrollRequested(true);
}

void KScrollWidget::ensureWidgetVisible(QWidget* widget)
{
    if (!widget || !d->content || !d->content->isAncestorOf(widget) || !d->previousArrow || !d->nextArrow)
        return;
    const Range item = rangeOf(widget);
    const Range visible = visiblePart(targetOffset());
    // The start is checked first, so a widget longer than the visible part shows its beginning if
    // both ends are cut off.
    if (item.start < visible.start)
        scrollTo(offsetForStart(item.start));
    else if (item.end > visible.end)
        scrollTo(offsetForEnd(item.end));
}

// Scrolls only if the keyboard moved the focus: a widget that moves under the mouse can't be clicked.
void KScrollWidget::onFocusChanged(QWidget* widget)
{
    if (QApplication::mouseButtons() == Qt::NoButton)
        ensureWidgetVisible(widget);
}

bool KScrollWidget::event(QEvent* event)
{
    // Leave the beginning of a touch unhandled, so that the items can be tapped.
    const bool isHandled = d->gestureSink.processTouchEvents(event) && event->type() != QEvent::TouchBegin;
    return isHandled || QWidget::event(event);
}

bool KScrollWidget::onUnifiedGesture(KxGesture* gesture, bool& continueScroll)
{
    continueScroll = true;
    if (gesture->type() != KxGesture::Pan)
        return false;
    const QPoint pixels = static_cast<const KxPanGesture*>(gesture)->pixels();
    const bool isMirrored = layoutDirection() == Qt::RightToLeft;
    const int moved = d->direction == Vertical ? pixels.y() : isMirrored ? -pixels.x() : pixels.x();
    const int wanted = d->contentOffset + moved;
    // A running animation would overwrite the position that the finger sets.
    d->animation.stop();
    setContentOffset(wanted);
    // False once the limit cuts the movement short: if -230 is wanted and the end is at -200,
    // scrolling must stop.
    continueScroll = d->contentOffset == wanted;
    updateArrowDisplay(d->contentOffset, true);
    updateArrowGeomtry();
    return true;
}

void KScrollWidget::wheelEvent(QWheelEvent* event)
{
    const int turned = event->angleDelta().y();
    if (turned == 0) {
        event->ignore();
        return;
    }
    if (!d->ignoresWheel) {
        const int offset = targetOffset();
        const bool isAtEnd = turned > 0 ? offset >= 0 : offset <= getIdealOffset();
        // Leaves the event to the parent, so that an outer strip or page can scroll on. No
        // wheelScrollRequest is emitted then.
        if (isAtEnd) {
            QWidget::wheelEvent(event);
            return;
        }
        // A turn of 120 at a rate of 0.5 moves an offset of -200 to -140.
        scrollTo(int(turned * d->wheelRate + offset));
        // If one strip contains another, only one of them must scroll.
        event->accept();
    } else {
        // The strip doesn't move here, but the signal below is still emitted, so a receiver can do
        // the scrolling.
        QWidget::wheelEvent(event);
    }
    Q_EMIT wheelScrollRequest(turned < 0);
}
