/*
 * Translates between the scroller's events and a scroll area. A touch first stores the selection
 * of an item view. The prepare event then restores it and reports the position and range of the
 * scroll bars, and each scroll event moves the bars and, beyond the edge, the viewport itself. The
 * filter watches the viewport for these events and the area for a new viewport. Other events of
 * the viewport go to KWidgetScroller.
 */
#include "ui/gestures/KScrollAreaScroller.h"

#include "platform/PerApplication.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/IKScroller.h"
#include "ui/gestures/KScrollEvent.h"
#include "ui/gestures/TouchPress.h"

#include <QAbstractItemView>
#include <QChildEvent>
#include <QScrollBar>

class KScrollAreaScroller::Private
{
public:
    explicit Private(QAbstractScrollArea* area)
        : area(area)
    {}

    // Returns whether the scroll bar's values start at the right. Positions are measured from the left and
    // top.
    bool isMirrored(const QScrollBar* bar) const
    {
        return bar->orientation() == Qt::Horizontal && area->isRightToLeft();
    }
    int scrolled(const QScrollBar* bar) const
    {
        // With a range from 0 to 100, a mirrored bar at 30 is 70 from the left.
        return isMirrored(bar) ? bar->maximum() - bar->value() : bar->value() - bar->minimum();
    }
    void setScrolled(QScrollBar* bar, int position) const
    {
        bar->setValue(isMirrored(bar) ? bar->maximum() - position : bar->minimum() + position);
    }

    void prepare(const KScrollPrepareEvent* event);
    void scroll(const KScrollEvent* event) const;
    void rememberSelection();
    void restoreSelection();

    QAbstractScrollArea* const area;
    QPoint viewportBase;

private:
    // The selection before the finger touched an item.
    QItemSelection m_selection;
    // Persistent, so that it still refers to the same item if rows are inserted or removed during
    // the touch.
    QPersistentModelIndex m_current;
    // Needed besides m_selection, because an empty selection must be restored too.
    bool m_hasSelection = false;
};

void KScrollAreaScroller::Private::rememberSelection()
{
    const auto* const view = qobject_cast<QAbstractItemView*>(area);
    m_hasSelection = view && view->selectionModel();
    if (!m_hasSelection)
        return;
    m_selection = view->selectionModel()->selection();
    m_current = view->currentIndex();
}

void KScrollAreaScroller::Private::restoreSelection()
{
    const auto* const view = qobject_cast<QAbstractItemView*>(area);
    QItemSelectionModel* const model = view ? view->selectionModel() : nullptr;
    if (!m_hasSelection || !model)
        return;
    // Each stored selection is restored once, so a later prepare event without a new touch doesn't
    // undo what was selected since.
    m_hasSelection = false;
    // NoUpdate moves only the current item. The selection is compared and set separately below.
    if (model->currentIndex() != m_current)
        model->setCurrentIndex(m_current, QItemSelectionModel::NoUpdate);
    if (model->selection() != m_selection)
        model->select(m_selection, QItemSelectionModel::ClearAndSelect);
}

void KScrollAreaScroller::Private::prepare(const KScrollPrepareEvent* event)
{
    perApplication<TouchPress>()->takeBack();
    // The touch may have selected the item under the finger, which isn't wanted once it becomes a
    // movement.
    restoreSelection();
    const QScrollBar* const horizontal = area->horizontalScrollBar();
    const QScrollBar* const vertical = area->verticalScrollBar();
    const int width = horizontal->maximum() - horizontal->minimum();
    const int height = vertical->maximum() - vertical->minimum();
    // The content's position is negative once it is scrolled. With a height of 300 and 120
    // scrolled, y is -120 and the bounds reach from -300 to 0.
    event->record()->prepareRecord() = {QPointF(-scrolled(horizontal), -scrolled(vertical)),
                                        QRectF(-width, -height, width, height)};
    // A viewport that is still pulled from the last movement is away from its place. At y 12 with
    // an offset of 10, the base is 2.
    viewportBase = area->viewport()->pos() - event->scroller()->offset().toPoint();
}

void KScrollAreaScroller::Private::scroll(const KScrollEvent* event) const
{
    const QPointF content = event->position()->contentPosition();
    const QPoint offset = event->position()->offset().toPoint();
    // The scroll bars limit the value to their range, so the part beyond the edge shows only in
    // the offset.
    setScrolled(area->horizontalScrollBar(), int(-content.x()));
    setScrolled(area->verticalScrollBar(), int(-content.y()));
    QWidget* const viewport = area->viewport();
    // Needs the base from prepare(). With a height of 100 and an offset of 20 downwards, the mask
    // leaves the upper 80 rows, which end where the viewport ended before.
    viewport->move(viewportBase + offset);
    // Content that is pulled beyond its edge must not cover the area's frame and scroll bars.
    if (offset.isNull())
        viewport->clearMask();
    else
        viewport->setMask(viewport->rect() & viewport->rect().translated(-offset));
}

KScrollAreaScroller::KScrollAreaScroller(QAbstractScrollArea* area)
    : KWidgetScroller(area)
    , d(std::make_unique<Private>(area))
{}

KScrollAreaScroller::~KScrollAreaScroller() = default;

void KScrollAreaScroller::grabGesture(QAbstractScrollArea* area)
{
    // Only direct children count, so the scroller of a nested area isn't mistaken for this one. A
    // second call for the same area does nothing.
    if (area && !area->findChild<KScrollAreaScroller*>(QString(), Qt::FindDirectChildrenOnly))
        (new KScrollAreaScroller(area))->grabGestureForScrollArea();
}

void KScrollAreaScroller::grabGestureForScrollArea()
{
    if (auto* const view = qobject_cast<QAbstractItemView*>(d->area)) {
        // The scroller calculates in pixels, but bars that scroll per item would count items.
        view->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    }
    if (d->area->viewport())
        setupViewport(d->area->viewport());
    // To be notified of a new viewport.
    d->area->installEventFilter(this);
}

void KScrollAreaScroller::setupViewport(QWidget* viewport)
{
    viewport->grabGesture(GestureTypes::Scroll);
    viewport->installEventFilter(this);
}

bool KScrollAreaScroller::eventFilter(QObject* watched, QEvent* event)
{
    QWidget* const viewport = d->area->viewport();
    if (watched == d->area) {
        // Other children, such as scroll bars, are ignored.
        if (event->type() == QEvent::ChildAdded && static_cast<QChildEvent*>(event)->child() == viewport)
            setupViewport(viewport);
        return false;
    }
    if (watched != viewport)
        return false;
    switch (int(event->type())) {
    case QEvent::TouchBegin:
        d->rememberSelection();
        // The view must still get the touch.
        return false;
    case KScrollPrepareEvent::Number:
        d->prepare(static_cast<const KScrollPrepareEvent*>(event));
        // Tells the sender that the record is filled in.
        event->accept();
        // Returning here also bypasses the base class, which would ignore the event.
        return true;
    case KScrollEvent::Number:
        d->scroll(static_cast<const KScrollEvent*>(event));
        return true;
    default:
        return KWidgetScroller::eventFilter(watched, event);
    }
}

#include "moc_KScrollAreaScroller.cpp"
