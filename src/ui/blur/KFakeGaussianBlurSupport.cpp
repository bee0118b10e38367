/*
 * Draws the piece of the screen-wide blurred image that lies behind one widget. A requested
 * rectangle is mapped to screen coordinates, cut to the screen, scaled to image pixels and painted
 * at its place in the widget. A delegate can take over the mapping and the drawing; whatever it
 * declines is done with the widget and the painter. The coordinator keeps a plain pointer to each
 * registered object, so the destructor must unregister it.
 */
#include "ui/blur/KFakeGaussianBlurSupport.h"

#include "ui/blur/DrawingTimes.h"
#include "ui/blur/KFakeGaussianBlurSupportStaticPrivate.h"

#include <QImage>
#include <QPainter>
#include <QWidget>

namespace {

// Returns the part of the image for place. The image covers the whole screen.
QRectF pieceOf(const QImage& image, const QRect& screen, const QRect& place)
{
    // With an image of 384 x 216 for a screen of 1920 x 1080 at (0, 0), both factors are 0.2, and
    // a place of 800 x 600 at (400, 200) becomes 160 x 120 at (80, 40).
    const double horizontal = double(image.width()) / screen.width();
    const double vertical = double(image.height()) / screen.height();
    return QRectF((place.x() - screen.x()) * horizontal, (place.y() - screen.y()) * vertical,
                  place.width() * horizontal, place.height() * vertical);
}

QRect movedInto(const QRect& screen, const QRect& place)
{
    // Shifts the place just far enough to be on the screen. With a left edge at -50 and a screen
    // starting at 0, x is 50. A place larger than the screen is cut afterwards.
    const int x = qMax(screen.left() - place.left(), 0) + qMin(screen.right() - place.right(), 0);
    const int y = qMax(screen.top() - place.top(), 0) + qMin(screen.bottom() - place.bottom(), 0);
    return place.translated(x, y) & screen;
}

} // namespace

KFakeGaussianBlurSupport::KFakeGaussianBlurSupport(QWidget* widget)
    : m_widget(widget)
{
    if (auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance())
        coordinator->registerSupport(this);
}

KFakeGaussianBlurSupport::~KFakeGaussianBlurSupport()
{
    if (auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance())
        coordinator->unregisterSupport(this);
    if (m_delegate)
        m_delegate->release();
}

void KFakeGaussianBlurSupport::release()
{
    delete this;
}

void KFakeGaussianBlurSupport::setDelegate(IKFakeGaussianBlurDelegate* delegate)
{
    // Setting the same delegate again must not release it, because it stays in use.
    if (!delegate || delegate == m_delegate)
        return;
    if (IKFakeGaussianBlurDelegate* const before = std::exchange(m_delegate, delegate))
        before->release();
}

bool KFakeGaussianBlurSupport::isEnabled()
{
    const auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance();
    return coordinator && coordinator->isActive();
}

bool KFakeGaussianBlurSupport::drawBackground(QPainter* painter, const QRect& rect, bool force)
{
    auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance();
    if (!painter || rect.isEmpty() || !coordinator || (!force && !coordinator->isActive()))
        return false;
    const QImage image = coordinator->backgroundImage();
    const QRect screen = coordinator->screenGeometry();
    const QRect place(mapToGlobal(rect.topLeft()), rect.size());
    // Empty if there is no screen, so the return below also keeps pieceOf() from dividing by zero.
    const QRect visible = place & screen;
    if (image.isNull() || visible.isEmpty())
        return false;

    const KScopedDrawingElapsedTimeCounter counter(coordinator->drawingTimes(),
                                                   qint64(rect.width()) * rect.height());
    // Mapped back rather than calculated from rect, because a delegate's coordinates may differ
    // from the widget's.
    const QRect target(mapFromGlobal(visible.topLeft()), visible.size());
    painter->save();
    // Not smoothed, because neighbouring pixels are almost the same, and smoothing takes twice as long.
    painter->setRenderHint(QPainter::SmoothPixmapTransform, false);
    if (visible != place) {
        // The area beyond the screen is painted too, because it is briefly visible when the window moves
        // back.
        painter->save();
        // Leaves out the target, which is drawn separately below. The inner restore() must come
        // before that, or the clip would hide it.
        painter->setClipRegion(QRegion(rect) - target, Qt::IntersectClip);
        draw(painter, image, rect, pieceOf(image, screen, movedInto(screen, place)));
        painter->restore();
    }
    const bool isDrawn = draw(painter, image, target, pieceOf(image, screen, visible));
    painter->restore();
    return isDrawn;
}

bool KFakeGaussianBlurSupport::draw(QPainter* painter, const QImage& image, const QRectF& target,
                                    const QRectF& source) const
{
    // Stays true if the painter draws the image or the delegate doesn't set it.
    bool isDrawn = true;
    if (!m_delegate || !m_delegate->drawImage(painter, image, target, source, &isDrawn))
        painter->drawImage(target, image, source);
    return isDrawn;
}

void KFakeGaussianBlurSupport::updateWidget(const QRect& screen, bool switched)
{
    if (!m_widget || !m_widget->isVisible())
        return;
    const QRect visible = QRect(mapToGlobal(QPoint()), m_widget->size()) & screen;
    if (visible.isEmpty())
        return;
    // The host may release this object during the notification.
    const QPointer<QWidget> widget = m_widget;
    // Calculated before the notification, because it needs members. Afterwards only local
    // variables are used.
    const QRect changed(mapFromGlobal(visible.topLeft()), visible.size());
    if (m_delegate)
        m_delegate->backgroundUpdated(switched);
    if (widget)
        widget->update(changed);
}

QPoint KFakeGaussianBlurSupport::mapToGlobal(QPoint point) const
{
    // The delegate changes this function's own copy of the point. Without a delegate's answer or a
    // widget, the result is (0, 0).
    if (m_delegate && m_delegate->mapToGlobal(point))
        return point;
    return m_widget ? m_widget->mapToGlobal(point) : QPoint();
}

QPoint KFakeGaussianBlurSupport::mapFromGlobal(QPoint point) const
{
    if (m_delegate && m_delegate->mapFromGlobal(point))
        return point;
    return m_widget ? m_widget->mapFromGlobal(point) : QPoint();
}
