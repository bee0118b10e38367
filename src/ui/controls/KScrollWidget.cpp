/*
 * Shows a content widget through a frame and scrolls it in one direction, with an arrow at either
 * end that appears when needed. The offset is 0 at the start and negative once the content has
 * moved. A resize places the content immediately and queues one onResizeEvent(), which announces
 * the available room, sets the offset again and updates the arrows. Showing an arrow can resize
 * the frame, which would start the same work again, so a flag in the private data blocks updates
 * while one is running.
 */
#include "ui/controls/KScrollWidgetPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/DesignPixels.h"
#include "ui/gestures/KxGesture.h"

#include <QApplication>
#include <QBoxLayout>
#include <QTimer>

#include <private/qwidget_p.h>

namespace {

constexpr int UsualArrowSize = 15;

KScrollWidgetArrow* createArrow(KScrollWidget::DirectionType direction, bool isNext)
{
    Qt::ArrowType type = isNext ? Qt::RightArrow : Qt::LeftArrow;
    if (direction == KScrollWidget::Vertical)
        type = isNext ? Qt::DownArrow : Qt::UpArrow;
    // The arrow starts without a parent. init() makes the scroll widget its parent and thereby its
    // owner.
    auto* const arrow = new KScrollWidgetArrow(nullptr, type);
    arrow->setDefaultArrowSize(UsualArrowSize);
    return arrow;
}

void setLayoutItemMargins(QWidget* widget, const QMargins& margins)
{
    // Layout item margins can be set only through Qt's private class, hence the private header.
    static_cast<QWidgetPrivate*>(QObjectPrivate::get(widget))
        ->setLayoutItemMargins(margins.left(), margins.top(), margins.right(), margins.bottom());
}

} // namespace

KScrollWidget::KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent, QWidget* content,
                             int spacerLength)
    : KScrollWidget(direction, arrowsInLayout, parent, content, nullptr, spacerLength)
{}

KScrollWidget::KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent, QWidget* content,
                             QBoxLayout* layout, int spacerLength)
    : QWidget(parent)
    , d(std::make_unique<Private>(this, direction, content))
{
    init(arrowsInLayout, createArrow(direction, false), createArrow(direction, true), layout, spacerLength);
}

KScrollWidget::KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent,
                             KScrollWidgetArrow* previousArrow, KScrollWidgetArrow* nextArrow,
                             QWidget* content, int spacerLength)
    : QWidget(parent)
    , d(std::make_unique<Private>(this, direction, content))
{
    init(arrowsInLayout, previousArrow, nextArrow, nullptr, spacerLength);
}

KScrollWidget::~KScrollWidget() = default;

void KScrollWidget::init(bool arrowsInLayout, KScrollWidgetArrow* previousArrow,
                         KScrollWidgetArrow* nextArrow, QBoxLayout* layout, int spacerLength)
{
    const bool isVertical = d->direction == Vertical;
    // The animation reads the property immediately.
    d->animation.setTargetObject(this);
    d->animation.setPropertyName("m_contentOffset");
    d->arrowsInLayout = arrowsInLayout;
    d->previousArrow = previousArrow;
    d->nextArrow = nextArrow;
    d->frame = new KScrollFrame(this);
    if (isVertical)
        d->frame->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    else
        d->frame->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Expanding);
    if (d->content) {
        const QSizePolicy policy = d->content->sizePolicy();
        setSizePolicy(isVertical ? policy.horizontalPolicy() : QSizePolicy::Preferred,
                      isVertical ? QSizePolicy::Preferred : policy.verticalPolicy());
        resize(d->content->size());
        d->frame->resize(d->content->size());
        d->content->setParent(d->frame);
        d->content->installEventFilter(this);
        // setParent() hides a widget, so the content has to be shown again.
        d->content->show();
        // The content can be any QWidget, so the signal is looked up by name first. Connecting to
        // a missing signal would print a warning.
        if (d->content->metaObject()->indexOfMethod("minimumSmaller(int)") >= 0)
            connect(d->content, SIGNAL(minimumSmaller(int)), this, SLOT(onContentMinSizeChanged(int)));
    }
    d->frame->installEventFilter(this);

    if (!layout)
        layout = new QBoxLayout(isVertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    setLayout(layout);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    const auto addSpacer = [&] {
        auto* const spacer = new QWidget(this);
        isVertical ? spacer->setFixedHeight(spacerLength) : spacer->setFixedWidth(spacerLength);
        spacer->hide();
        layout->addWidget(spacer);
        return spacer;
    };
    // Spacers make sense only beside arrows that take up room in the layout. Each is shown and
    // hidden together with its arrow.
    const bool hasSpacers = arrowsInLayout && spacerLength > 0;
    if (hasSpacers)
        d->startSpacer = addSpacer();
    for (KScrollWidgetArrow* const arrow : {previousArrow, nextArrow}) {
        // The frame is added in the second pass, which gives the order spacer, previous arrow,
        // frame, next arrow, spacer. This precedes the null check, so the frame is added even if
        // there is no next arrow.
        if (arrow == nextArrow)
            layout->addWidget(d->frame, 1);
        if (!arrow)
            continue;
        arrow->setParent(this);
        arrow->hide();
        if (hasSpacers)
            arrow->setSpaceSize(spacerLength);
        // Arrows that stay out of the layout are placed over the frame by updateArrowGeomtry().
        if (arrowsInLayout)
            layout->addWidget(arrow);
    }
    if (hasSpacers)
        d->endSpacer = addSpacer();
    // Puts the frame beneath its siblings, as it would otherwise cover arrows that overlap it and
    // take their clicks.
    d->frame->lower();

    if (previousArrow)
        connect(previousArrow, &KScrollWidgetArrow::clicked, this, &KScrollWidget::prevButtonClicked);
    if (nextArrow)
        connect(nextArrow, &KScrollWidgetArrow::clicked, this, &KScrollWidget::nextButtonClicked);
    connect(&d->animation, &QPropertyAnimation::finished, this, &KScrollWidget::scrollBack);
    // The signal covers the whole application, so `now` can be a widget outside this one, or null
    // when the focus is lost. Passing `this` as the context ends the connection with the widget.
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* now) { onFocusChanged(now); });
    updateArrowGeomtry();
    d->gestureSink.setFilter(this);
    if (KxGestureSink::isTouchEnabled())
        d->gestureSink.enableGesture(KxGesture::Pan);
}

KScrollWidget::DirectionType KScrollWidget::directionType() const
{
    return d->direction;
}

KScrollFrame* KScrollWidget::frame() const
{
    return d->frame;
}

QWidget* KScrollWidget::contentWidget() const
{
    return d->content;
}

KScrollWidgetArrow* KScrollWidget::prevArrowWidget() const
{
    return d->previousArrow;
}

KScrollWidgetArrow* KScrollWidget::nextArrowWidget() const
{
    return d->nextArrow;
}

KxGestureSink* KScrollWidget::gestureSink() const
{
    return &d->gestureSink;
}

int KScrollWidget::step() const
{
    return d->step;
}

void KScrollWidget::setStep(int step)
{
    d->step = step;
}

double KScrollWidget::wheelRate() const
{
    return d->wheelRate;
}

void KScrollWidget::setWheelRate(double rate)
{
    d->wheelRate = rate;
}

bool KScrollWidget::isIgnoreWheelEvent() const
{
    return d->ignoresWheel;
}

void KScrollWidget::ignoreWheelEvent(bool ignore)
{
    d->ignoresWheel = ignore;
}

bool KScrollWidget::isAutoDetectDirectionLayout() const
{
    return d->autoDetectLayout;
}

void KScrollWidget::autoDetectDirectionLayout(bool detect)
{
    d->autoDetectLayout = detect;
}

void KScrollWidget::setEnableDelayArrowVisible(bool enable)
{
    d->delaysArrows = enable;
}

void KScrollWidget::setEnableUpdateArrowVisible(bool enable)
{
    d->updatesArrows = enable;
}

// Arrows.

void KScrollWidget::checkArrowDisplay()
{
    updateArrowDisplay(d->contentOffset, true);
}

void KScrollWidget::updateArrowDisplay(int offset, bool delayed)
{
    // Both arrows are required. The last condition stops the nested calls that the layout and the
    // signal below can cause.
    if (!d->previousArrow || !d->nextArrow || width() == 0 || !d->updatesArrows || d->isUpdatingArrows)
        return;
    d->isUpdatingArrows = true;
    bool isPreviousWanted = false;
    bool isNextWanted = false;
    getArrowVisible(offset, isPreviousWanted, isNextWanted);
    const auto show = [&](KScrollWidgetArrow* arrow, QWidget* spacer, bool isWanted) {
        // Only an arrow that is still hidden is delayed, and only if both the caller and the
        // setting allow it. Hiding always happens at once.
        if (isWanted && delayed && d->delaysArrows && arrow->isHidden())
            arrow->delayShow();
        else
            arrow->setVisible(isWanted);
        if (spacer)
            spacer->setVisible(isWanted);
        arrow->setTransparentMode(isWanted && along(d->frame->size()) < 1);
    };
    show(d->previousArrow, d->startSpacer, isPreviousWanted);
    show(d->nextArrow, d->endSpacer, isNextWanted);
    // A ribbon that can still be made smaller isn't scrolled yet.
    const bool isRibbon =
        (krt::product::isSupportRibbonScale() && d->nextArrow->property("categoryOnly").toBool()) ||
        d->nextArrow->property("categoryNewRibbonScale").toBool();
    if (isNextWanted && isRibbon)
        d->nextArrow->setVisible(d->nextArrow->property("isReachLimits").toBool());

    // The content keeps its position while the arrow beside it appears or disappears.
    if (d->arrowsInLayout && isPreviousWanted != d->previousShown) {
        const int arrow = d->previousArrow->arrowSize();
        // An arrow of size 15 that appears at offset -40 pushes the frame on by 15, so the offset
        // becomes -55 and the content stays where it was on the screen. When the arrow disappears,
        // -55 turns back into -40.
        const int moved = d->contentOffset + (isPreviousWanted ? -arrow : arrow);
        // Keeps the offset between getIdealOffset() and 0. An arrow of 15 that disappears at -10
        // would give 5, which becomes 0.
        d->contentOffset = qMin(0, qMax(moved, getIdealOffset()));
    }
    d->previousShown = isPreviousWanted;
    // Gives the frame its new size now, before the arrows and the content are placed. The frame's
    // resize event is ignored by eventFilter() because the update flag is still set.
    if (d->arrowsInLayout)
        layout()->activate();
    updateArrowGeomtry();
    placeContent();
    // The flag is cleared only after this call, so a receiver of scrollStateChanged() that asks
    // for another arrow update doesn't start one inside this one.
    updateArrowVisibleState(isPreviousWanted || isNextWanted);
    d->isUpdatingArrows = false;
}

void KScrollWidget::updateArrowVisibleState(bool visible)
{
    // Showing a second arrow changes nothing here, since one visible arrow already counts. The
    // signal is sent only when the state flips, after the content size has been synced.
    if (d->arrowsShown == visible)
        return;
    d->arrowsShown = visible;
    syncContentSize();
    Q_EMIT scrollStateChanged(visible);
}

void KScrollWidget::updateArrowGeomtry()
{
    // Arrows in the layout get their geometry from it, so only overlaid arrows are placed here.
    if (d->arrowsInLayout || !d->previousArrow || !d->nextArrow)
        return;
    const QPoint offset = d->arrowOffset;
    const int previous = d->previousArrow->arrowSize();
    const int next = d->nextArrow->arrowSize();
    if (d->direction == Vertical) {
        d->previousArrow->setGeometry(offset.x(), offset.y(), width(), previous);
        d->nextArrow->setGeometry(offset.x(), height() - next - offset.y(), width(), next);
        return;
    }
    // Arrows with their own height are centred.
    const int arrowHeight = qMax(d->previousArrow->height(), d->nextArrow->height());
    // In a widget 100 high, arrows 40 high get a margin of 30 above and below. Arrows lower than
    // scaled(16), or at least as high as the widget, get no margin and fill the height.
    const int margin = arrowHeight < height() && arrowHeight >= scaled(16) ? (height() - arrowHeight) / 2 : 0;
    const auto place = [&](QWidget* arrow, int x, int length) {
        const QRect rect(x, offset.y() + margin, length, height() - 2 * margin);
        // Mirrors the position in right-to-left layouts, where the previous arrow belongs on the
        // right.
        arrow->setGeometry(QStyle::visualRect(layoutDirection(), this->rect(), rect));
    };
    place(d->previousArrow, offset.x(), previous);
    place(d->nextArrow, width() - next - offset.x(), next);
}

QPoint KScrollWidget::arrowWidgetOffset() const
{
    return d->arrowOffset;
}

void KScrollWidget::setArrowWidgetOffset(const QPoint& offset)
{
    if (offset == d->arrowOffset)
        return;
    d->arrowOffset = offset;
    if (d->arrowsInLayout)
        updateLayout();
    else
        updateArrowGeomtry();
}

void KScrollWidget::setArrowWidgetOffset(int x, int y)
{
    setArrowWidgetOffset(QPoint(x, y));
}

// Sizes.

QSize KScrollWidget::sizeHint() const
{
    // Asks for the content's full size, at which no scrolling would be needed.
    return d->content ? d->content->sizeHint() : QSize();
}

QSize KScrollWidget::minimumSizeHint() const
{
    if (!d->content || !d->previousArrow || !d->nextArrow)
        return QSize();
    const QSize content = d->content->minimumSizeHint();
    // The content's own length is left out because it can be scrolled. Across the scroll
    // direction, its minimum still applies.
    return sized(d->sizeOf(d->previousArrow, d->previousArrow->isVisible()) +
                     d->sizeOf(d->nextArrow, d->nextArrow->isVisible()),
                 d->direction == Vertical ? content.width() : content.height());
}

void KScrollWidget::updateLayout()
{
    // The arrows are updated first and without delay, as their visibility decides how the layout
    // divides the room.
    updateArrowDisplay(d->contentOffset, false);
    // activate() does nothing for a layout that counts as up to date, so it is invalidated first.
    layout()->invalidate();
    layout()->activate();
    updateGeometry();
}

void KScrollWidget::updateFrameGeomtry()
{
    d->frame->updateGeometry();
    layout()->update();
}

void KScrollWidget::setLayoutMargins(const QMargins& margins)
{
    // Negative item margins let a widget reach beyond the cell that its layout assigns. The frame
    // can thus extend over the layout's margins while its own contents margins keep the content
    // inside them. The scroll widget does the same in the layout around it.
    const QMargins outside(-margins.left(), -margins.top(), -margins.right(), -margins.bottom());
    d->frame->setContentsMargins(margins);
    setLayoutItemMargins(d->frame, outside);
    layout()->setContentsMargins(margins);
    setLayoutItemMargins(this, outside);
    setContentOffset(d->contentOffset);
}

void KScrollWidget::_startDelayResizeEvent() {}

void KScrollWidget::syncContentSize()
{
    if (!d->content)
        return;
    placeContent();
    const QSize hint = sizeHint();
    const QSize room = d->frame->size();
    // Reports the frame's size if the hint exceeds it in either direction: a hint of 300 x 30 in a
    // frame of 200 x 30 sends 200 x 30. A hint that just fits sends nothing.
    if (hint.isValid() && (room.width() < hint.width() || room.height() < hint.height()))
        Q_EMIT sigSyncContentSize(room, d->direction == Horizontal);
}

void KScrollWidget::onContentMinSizeChanged(int)
{
    syncContentSize();
}

void KScrollWidget::startDelayedResize()
{
    // However many resizes arrive before the event loop runs again, only one onResizeEvent() is
    // queued. The content is still placed on each call, so it doesn't lag behind.
    if (!d->isResizePending) {
        _startDelayResizeEvent();
        QTimer::singleShot(0, this, &KScrollWidget::onResizeEvent);
        d->isResizePending = true;
    }
    placeContent();
}

void KScrollWidget::onResizeEvent()
{
    // Cleared first, so that a resize caused by the steps below can queue another pass.
    d->isResizePending = false;
    syncContentSize();
    onArrowDisplayCheck();
    Q_EMIT sizeChanged();
}

void KScrollWidget::onArrowDisplayCheck()
{
    // A hidden widget is skipped because showEvent() repeats the check, at which point isVisible()
    // is already true.
    if (!isVisible() || d->isRunning())
        return;
    setContentOffset(d->contentOffset);
    updateArrowDisplay(d->contentOffset, true);
}

void KScrollWidget::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    updateArrowGeomtry();
    startDelayedResize();
}

void KScrollWidget::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    syncContentSize();
    onArrowDisplayCheck();
}

bool KScrollWidget::eventFilter(QObject* watched, QEvent* event)
{
    // Scrolling and arrow updates change the geometry themselves, so events that arrive meanwhile
    // must not start another update.
    if (!d->isRunning() && !d->isUpdatingArrows) {
        if (watched == d->content && event->type() == QEvent::LayoutRequest) {
            onArrowDisplayCheck();
            // The size hint comes from the content, so the surrounding layout has to ask for it
            // again when the content's layout changes.
            updateGeometry();
        } else if (watched == d->frame && event->type() == QEvent::Resize) {
            startDelayedResize();
        }
    }
    return QWidget::eventFilter(watched, event);
}

#include "moc_KScrollWidget.cpp"
