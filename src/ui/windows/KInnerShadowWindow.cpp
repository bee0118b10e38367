/*
 * Paints shadows over a host widget from a child that covers it and lets the mouse through.
 * setHost() fixes the surface and addItem() adds the widgets that cast a shadow. Both install this
 * object as event filter, which is how it follows the host's size and repaints when an item moves,
 * resizes, appears or disappears. paintEvent() works out the positions afresh, so no geometry is
 * stored. A ring goes to the style with a cached pattern, while edges are drawn as gradient
 * strips.
 */
#include "ui/windows/KInnerShadowWindow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/NuvoInnerShadowMaskManager.h"

#include <QEvent>
#include <QPainter>

using namespace KDrawHelper;

KInnerShadowWindow::KInnerShadowWindow(QWidget* parent)
    : QWidget(parent)
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setFocusPolicy(Qt::NoFocus);
    setProperty("disableAccessible", true);
}

void KInnerShadowWindow::setHost(QWidget* host)
{
    if (m_host)
        m_host->removeEventFilter(this);
    m_host = host;
    if (!host)
        return;
    host->installEventFilter(this);
    // As a child of the host, the overlay starts at the host's (0, 0), so host coordinates can be
    // used for painting without conversion.
    setGeometry(host->rect());
    raise();
}

void KInnerShadowWindow::addItem(const ShadowItem& item)
{
    m_items.append(item);
    if (item.widget)
        item.widget->installEventFilter(this);
    update();
}

bool KInnerShadowWindow::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::Resize:
        // The filter runs before the host handles the event, but size() is already the new one.
        if (watched == m_host)
            resize(m_host->size());
        Q_FALLTHROUGH();
    case QEvent::Move:
    case QEvent::Show:
    case QEvent::Hide:
        refreshShadowArea(qobject_cast<QWidget*>(watched));
        break;
    default:
        break;
    }
    return QWidget::eventFilter(watched, event);
}

void KInnerShadowWindow::refreshShadowArea(const QWidget* widget)
{
    const auto isOf = [widget](const ShadowItem& item) { return item.widget == widget; };
    // A null widget must not get as far as the search: it would equal the pointers of items whose
    // widget has been deleted. A match repaints the whole overlay.
    if (widget && std::any_of(m_items.cbegin(), m_items.cend(), isOf))
        update();
}

void KInnerShadowWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    for (const ShadowItem& item : qAsConst(m_items)) {
        // mapTo() needs the host to be an ancestor, so a widget that has been moved out of it is
        // skipped.
        if (!m_host || !item.widget || !item.widget->isVisible() || !m_host->isAncestorOf(item.widget))
            continue;
        const QRect rect(item.widget->mapTo(m_host, QPoint()), item.widget->size());
        // Ring and edges can be combined: Ring | Left is 17 and draws both. The margins widen only
        // the ring.
        if (item.trend & ShadowItem::Ring)
            drawInnerRingShadowBorder(&painter, rect.marginsAdded(item.margins),
                                      getObjectThemeClassName(item.widget));
        drawEdges(&painter, rect, item.trend);
    }
}

void KInnerShadowWindow::drawEdges(QPainter* painter, const QRect& rect, ShadowItem::ShadowTrend trend) const
{
    const QString themeClass = getObjectThemeClassName(this);
    const auto gradient = [&](const char* name) {
        return getGradientFromTheme(themeClass, QString("border-") + name, QGradient());
    };
    const int depth = qMax(0, scaledHint(themeClass, "nShadowWidth", 10));
    const double opacity = getHintFromTheme(themeClass, "fMulti", 100) / 100.0;
    // The strips lie outside the widget. For x = 10, a width of 100 and a depth of 10, the left
    // one covers x = 0 to 9. QRect::right() is 109 then, so the right one needs the + 1 to start
    // at 110.
    const struct
    {
        ShadowItem::ShadowTrendFlag flag;
        const char *edge, *start, *end, *blend;
        QRect strip;
        NuvoStyle::ShadowSide side;
    } edges[] = {
        {ShadowItem::Left, "left", "topleft", "bottomleft", "leftShrinkVar",
         QRect(rect.left() - depth, rect.top(), depth, rect.height()), NuvoStyle::ShadowAtLeft},
        {ShadowItem::Top, "top", "topleft", "topright", "topShrinkVar",
         QRect(rect.left(), rect.top() - depth, rect.width(), depth), NuvoStyle::ShadowAtTop},
        {ShadowItem::Right, "right", "bottomright", "topright", "rightShrinkVar",
         QRect(rect.right() + 1, rect.top(), depth, rect.height()), NuvoStyle::ShadowAtRight},
        {ShadowItem::Bottom, "bottom", "bottomright", "bottomleft", "bottomShrinkVar",
         QRect(rect.left(), rect.bottom() + 1, rect.width(), depth), NuvoStyle::ShadowAtBottom},
    };
    for (const auto& edge : edges) {
        if (trend & edge.flag)
            NuvoStyle::drawShadowBorder(painter, gradient(edge.edge), gradient(edge.start),
                                        gradient(edge.end), opacity, false, edge.strip,
                                        scaledHint(themeClass, edge.blend, 10), edge.side);
    }
}

void KInnerShadowWindow::drawInnerRingShadowBorder(QPainter* painter, const QRect& rect,
                                                   const QString& themeClass)
{
    NuvoInnerShadowMaskManager* const manager = NuvoInnerShadowMaskManager::instance();
    if (!painter || !rect.isValid() || !manager)
        return;
    const QString own = getObjectThemeClassName(this);
    // The widget's theme class comes first, then this overlay's own hint, then the constant.
    const auto length = [&](const char* name, const char* ownName, int fallback) {
        return scaledHint(themeClass, name, getHintFromTheme(own, ownName, fallback));
    };
    const int opacity = qBound(0, getHintFromTheme(own, "ringMulti", 100), 100);

    NuvoStyleOptionShadowBorder ring;
    ring.rect = rect;
    ring.drawShadow = true;
    ring.outside = true;
    ring.ringShadowColor = getColorFromTheme(
        themeClass, "shadow", getColorFromTheme(own, "ringShadow", QColor(0x12, 0x12, 0x12, 0x1A)));
    ring.shadowWidth = qMax(0, length("shadow_Thickness", "ringThickness", 10));
    ring.shadowOffset =
        QPoint(length("shadow_OffsetX", "ringOffsetX", 0), length("shadow_OffsetY", "ringOffsetY", 0));
    ring.radius = ring.layeredRadius = scaledHint(themeClass, "borderRadius");
    // An opacity of 0 counts as fully opaque, while 50 gives 0.5.
    ring.opacity = opacity < 1 ? 1.0 : opacity / 100.0;
    ring.shadowStyle = NuvoStyleOptionShadowBorder::ConcentricRings;
    ring.useCache = true;

    // The rectangle isn't part of the key, so rings of different sizes share a pattern. A new
    // property that changes the pattern has to be added here.
    const unsigned int key = manager->ringShadowCacheKey(ring.ringShadowColor, ring.radius, ring.shadowWidth,
                                                         ring.shadowOffset, opacity);
    ring.cache = manager->shadowPatternCache(key);
    style()->drawPrimitive(NuvoStyle::PE_KShadowBorder, &ring, painter, this);
    // Keeps the pattern that the option holds after drawing, for the next ring with the same key.
    if (!ring.cache.isNull())
        manager->cacheShadowPattern(key, ring.cache);
}

#include "moc_KInnerShadowWindow.cpp"
