/*
 * Lays separate scroll bars over a scroll area, while the area's own bars stay hidden but keep
 * supplying range and value. Each direction has a Side with its floating bar, the real bar and the
 * policy to restore. A change runs through updateScrollBar(), which creates the bar if needed,
 * connects it to the real one, moves it to its host, copies the range and places it. After that,
 * values flow both ways through signals, and isSyncing keeps a copied range from scrolling the
 * area. Resizing the area or the attached widget runs the same update again.
 */
#include "ui/controls/NuvoFloatingScrollBarSupport.h"

#include "ui/controls/NuvoScrollBar.h"

#include <QAbstractScrollArea>
#include <QEvent>
#include <QPointer>
#include <QStyle>

namespace {

// Creates a bar that covers the content only with its handle.
QScrollBar* createScrollBar(QWidget* host)
{
    auto* const bar = new NuvoScrollBar(host);
    bar->setSubLineButtonVisible(false);
    bar->setAddLineButtonVisible(false);
    bar->setAutoFillBackground(false);
    return bar;
}

} // namespace

// The state of one direction, so that the same functions can serve both. Signal handlers keep
// references to a Side, which is why both are direct members of Private and keep their address as
// long as it lives.
struct NuvoFloatingScrollBarSupport::Side
{
    explicit Side(Qt::Orientation orientation)
        : orientation(orientation)
    {}

    const Qt::Orientation orientation;
    // Belongs to its host and can be deleted with it. The pointer is then null, and
    // ensureScrollBar() creates another bar.
    QPointer<QScrollBar> bar;
    // The area's own scroll bar, which has the range.
    QPointer<QScrollBar> real;
    bool isEnabled = false;
    // Set while syncRange() writes to the floating bar. Both valueChanged handlers do nothing
    // during that time.
    bool isSyncing = false;
    // Set while the area's own scroll bar is turned off.
    bool isPolicyReplaced = false;
    // The area's policy from before the replacement. It has a meaning only while isPolicyReplaced
    // is set.
    Qt::ScrollBarPolicy policy = Qt::ScrollBarAsNeeded;

    Qt::ScrollBarPolicy policyOf(const QAbstractScrollArea& area) const
    {
        return orientation == Qt::Vertical ? area.verticalScrollBarPolicy()
                                           : area.horizontalScrollBarPolicy();
    }
    void setPolicyOf(QAbstractScrollArea& area, Qt::ScrollBarPolicy newPolicy) const
    {
        if (orientation == Qt::Vertical)
            area.setVerticalScrollBarPolicy(newPolicy);
        else
            area.setHorizontalScrollBarPolicy(newPolicy);
    }
};

class NuvoFloatingScrollBarSupport::Private
{
public:
    ScrollBarGenerator generator = createScrollBar;
    Side vertical{Qt::Vertical};
    Side horizontal{Qt::Horizontal};
    QPointer<QWidget> attachWidget;
};

NuvoFloatingScrollBarSupport::NuvoFloatingScrollBarSupport(QAbstractScrollArea* area)
    : QObject(area)
    , d(std::make_unique<Private>())
{
    // Without an area, the object stays idle, since setEnabled() returns early if there is no
    // parent area.
    if (!area)
        return;
    area->installEventFilter(this);
    const bool hasVertical = area->verticalScrollBarPolicy() != Qt::ScrollBarAlwaysOff;
    const bool hasHorizontal = area->horizontalScrollBarPolicy() != Qt::ScrollBarAlwaysOff;
    setFloatingVScrollBarEnabled(hasVertical);
    setFloatingHScrollBarEnabled(hasHorizontal);
}

NuvoFloatingScrollBarSupport::~NuvoFloatingScrollBarSupport()
{
    // Turns the area's own scroll bars on again if the area still exists.
    setFloatingVScrollBarEnabled(false);
    // Both calls must come before the bars are deleted, since they still update them. The bars are
    // children of the host, not of this object, so they have to be deleted here.
    setFloatingHScrollBarEnabled(false);
    for (const Side* const side : {&d->vertical, &d->horizontal}) {
        if (side->bar)
            side->bar->deleteLater();
    }
}

// Returns null also while the area is being destroyed: when it deletes its children, it is no
// longer a QAbstractScrollArea, and the cast fails. This keeps the destructor from touching a
// half-destroyed area.
QAbstractScrollArea* NuvoFloatingScrollBarSupport::scrollableParent() const
{
    return qobject_cast<QAbstractScrollArea*>(parent());
}

QWidget* NuvoFloatingScrollBarSupport::host() const
{
    return d->attachWidget ? d->attachWidget.data() : scrollableParent();
}

QScrollBar* NuvoFloatingScrollBarSupport::qtScrollBar(const Side& side) const
{
    const QAbstractScrollArea* const area = scrollableParent();
    if (!area)
        return nullptr;
    return side.orientation == Qt::Vertical ? area->verticalScrollBar() : area->horizontalScrollBar();
}

bool NuvoFloatingScrollBarSupport::isFloatingVScrollBarEnabled() const
{
    return d->vertical.isEnabled;
}

void NuvoFloatingScrollBarSupport::setFloatingVScrollBarEnabled(bool enabled)
{
    setEnabled(d->vertical, enabled);
}

bool NuvoFloatingScrollBarSupport::isFloatingHScrollBarEnabled() const
{
    return d->horizontal.isEnabled;
}

void NuvoFloatingScrollBarSupport::setFloatingHScrollBarEnabled(bool enabled)
{
    setEnabled(d->horizontal, enabled);
}

QScrollBar* NuvoFloatingScrollBarSupport::floatingVScrollBar() const
{
    return d->vertical.bar;
}

QScrollBar* NuvoFloatingScrollBarSupport::floatingHScrollBar() const
{
    return d->horizontal.bar;
}

void NuvoFloatingScrollBarSupport::setEnabled(Side& side, bool enabled)
{
    if (!scrollableParent() || enabled == side.isEnabled)
        return;
    // Both calls below read the flag, so it is set first.
    side.isEnabled = enabled;
    updateOriginScrollBarPolicy(side);
    updateScrollBar(side);
}

// Needs an existing area. The flag isPolicyReplaced makes sure that a repeated call doesn't store
// the replacement as the original: ScrollBarAsNeeded is saved once, ScrollBarAlwaysOff takes its
// place, and turning the side off brings ScrollBarAsNeeded back.
void NuvoFloatingScrollBarSupport::updateOriginScrollBarPolicy(Side& side)
{
    QAbstractScrollArea& area = *scrollableParent();
    if (side.isEnabled && !side.isPolicyReplaced) {
        side.policy = side.policyOf(area);
        side.isPolicyReplaced = true;
        side.setPolicyOf(area, Qt::ScrollBarAlwaysOff);
    } else if (!side.isEnabled && side.isPolicyReplaced) {
        side.isPolicyReplaced = false;
        side.setPolicyOf(area, side.policy);
    }
}

// Creates the bar only when an enabled side lacks one. If the generator is empty or returns null,
// the side goes without a bar, and the next update tries again.
void NuvoFloatingScrollBarSupport::ensureScrollBar(Side& side)
{
    QAbstractScrollArea* const area = scrollableParent();
    if (!area || side.bar || !side.isEnabled || !d->generator)
        return;
    QScrollBar* const bar = d->generator(host());
    if (!bar)
        return;
    side.bar = bar;
    if (auto* const own = qobject_cast<NuvoScrollBar*>(bar))
        own->setParentScrollArea(area);
    bar->setOrientation(side.orientation);
    // QScrollBar claims to paint its whole area, so Qt wouldn't paint the content beneath it. A
    // floating bar has to let that content show through.
    bar->setAttribute(Qt::WA_OpaquePaintEvent, false);
    // Dragging the floating bar scrolls the area through the real bar. The real bar then reports
    // the same value back, which changes nothing, so the exchange ends there.
    connect(bar, &QScrollBar::valueChanged, this, [&side](int value) {
        if (side.real && !side.isSyncing)
            side.real->setValue(value);
    });
}

void NuvoFloatingScrollBarSupport::followRealScrollBar(Side& side)
{
    QScrollBar* const real = qtScrollBar(side);
    if (!real || !side.bar)
        return;
    side.bar->setContextMenuPolicy(real->contextMenuPolicy());
    // Setting a style causes a style change event even if the style is the same, so this is done
    // only for a different one.
    if (side.bar->style() != real->style())
        side.bar->setStyle(real->style());
    // The area can be given another scroll bar at any time, so the comparison is repeated with
    // each update. The handlers look up side.bar when they run, so a new floating bar needs no new
    // connections here.
    if (real == side.real)
        return;
    if (side.real)
        side.real->disconnect(this);
    side.real = real;
    const auto sync = [this, &side] { syncRange(side); };
    connect(real, &QScrollBar::rangeChanged, this, sync);
    // The area sets the length of a page after the range.
    connect(real, &QScrollBar::rangeChanged, this, sync, Qt::QueuedConnection);
    connect(real, &QScrollBar::valueChanged, this, [&side] {
        // The reported value can be outdated: the range changes first, if the text is laid out only now.
        if (side.bar && !side.isSyncing)
            side.bar->setValue(side.real->value());
    });
}

void NuvoFloatingScrollBarSupport::syncRange(Side& side)
{
    const QScrollBar* const real = side.real;
    if (!side.bar || !real)
        return;
    // Setting the range must not scroll the area.
    side.isSyncing = true;
    // The range comes before the value, which is limited to it: if the bar still had 0 to 100, a
    // value of 300 would become 100. Conversely, a shrinking range can move the bar by itself, and
    // isSyncing keeps that from reaching the area.
    side.bar->setRange(real->minimum(), real->maximum());
    side.bar->setSingleStep(real->singleStep());
    side.bar->setPageStep(real->pageStep());
    side.bar->setValue(real->value());
    side.isSyncing = false;
    side.bar->setVisible(side.isEnabled && real->maximum() > real->minimum());
}

void NuvoFloatingScrollBarSupport::updateScrollBars()
{
    updateScrollBar(d->vertical);
    updateScrollBar(d->horizontal);
}

void NuvoFloatingScrollBarSupport::updateScrollBar(Side& side)
{
    ensureScrollBar(side);
    followRealScrollBar(side);
    // A bar of another class keeps the parent and the place that its generator gave it. The
    // pointer is then null, and updateScrollBarGeometry() ignores it.
    auto* const bar = qobject_cast<NuvoScrollBar*>(side.bar);
    if (bar && bar->parentWidget() != host()) {
        bar->setParent(host());
        bar->setParentScrollArea(scrollableParent());
    }
    // A widget is hidden when it gets a new parent.
    syncRange(side);
    updateScrollBarGeometry(bar);
}

// Puts the bar along the right or the bottom edge of the host. In a host 400 pixels wide, right()
// is 399, so a bar 10 wide starts at 399 - 10 + 1 = 390 and covers 390 to 399. In a layout from
// right to left, visualRect() mirrors that to 0 to 9.
void NuvoFloatingScrollBarSupport::updateScrollBarGeometry(NuvoScrollBar* bar)
{
    if (!bar || !host())
        return;
    const QRect room = host()->rect();
    const QSize size = bar->sizeHint();
    QRect rect = room;
    if (bar->orientation() == Qt::Vertical)
        rect.setLeft(room.right() - size.width() + 1);
    else
        rect.setTop(room.bottom() - size.height() + 1);
    bar->setGeometry(bar->actualRect(QStyle::visualRect(host()->layoutDirection(), room, rect)));
}

void NuvoFloatingScrollBarSupport::updateScrollBarsGeometry()
{
    updateScrollBarGeometry(qobject_cast<NuvoScrollBar*>(d->vertical.bar));
    updateScrollBarGeometry(qobject_cast<NuvoScrollBar*>(d->horizontal.bar));
}

void NuvoFloatingScrollBarSupport::setScrollBarGenerator(const ScrollBarGenerator& generator)
{
    d->generator = generator;
    for (Side* const side : {&d->vertical, &d->horizontal}) {
        // A disabled side that has no bar yet uses the new function once it is enabled.
        if (!side->isEnabled)
            continue;
        if (side->bar) {
            // deleteLater() leaves the old bar alive for a while. It must be neither seen nor able
            // to scroll the area, and the pointer must be null for ensureScrollBar() to create the
            // next bar.
            side->bar->hide();
            side->bar->disconnect(this);
            side->bar->deleteLater();
            side->bar = nullptr;
        }
        updateScrollBar(*side);
    }
}

QWidget* NuvoFloatingScrollBarSupport::attachWidget() const
{
    return d->attachWidget;
}

// Null moves the bars back to the area.
void NuvoFloatingScrollBarSupport::setAttachWidget(QWidget* widget)
{
    QAbstractScrollArea* const area = scrollableParent();
    if (!area || widget == d->attachWidget)
        return;
    // The filter on the area itself comes from the constructor and has to stay, whichever widget
    // contains the bars.
    if (d->attachWidget && d->attachWidget != area) {
        d->attachWidget->removeEventFilter(this);
        d->attachWidget->disconnect(this);
    }
    d->attachWidget = widget;
    if (widget && widget != area) {
        widget->installEventFilter(this);
        // The bars would be deleted together with the widget.
        connect(widget, &QObject::destroyed, this, [this] {
            // With the pointer cleared, host() returns the area again, and the update moves the
            // bars there.
            d->attachWidget = nullptr;
            updateScrollBars();
        });
    }
    updateScrollBars();
}

bool NuvoFloatingScrollBarSupport::eventFilter(QObject* watched, QEvent* event)
{
    // The watched widget already has its new size when Resize is sent, so the bars can be placed
    // at once. The event itself is only observed.
    if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutDirectionChange)
        updateScrollBars();
    return QObject::eventFilter(watched, event);
}

#include "moc_NuvoFloatingScrollBarSupport.cpp"
