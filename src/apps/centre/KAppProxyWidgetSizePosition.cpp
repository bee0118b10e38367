/*
 * Turns the description of a frame's size and place into screen pixels and a kind of position, and
 * applies them to a widget. Both are read once, in the constructor, so a changed property needs a
 * new object.
 */
#include "apps/centre/KAppProxyWidgetSizePosition.h"

#include "apps/centre/KAppPropertyParser.h"
#include "apps/centre/WindowPlace.h"
#include "ui/draw/Scaling.h"

#include <QScreen>
#include <QVariant>
#include <QWidget>

namespace {

using Position = KAppProxyWidgetSizePosition;

Position::PosType posTypeOf(const QString& name)
{
    if (name.compare(QLatin1String("screen"), Qt::CaseInsensitive) == 0)
        return Position::ScreenCenter;
    const bool isWindow = name.compare(QLatin1String("window"), Qt::CaseInsensitive) == 0;
    // Any other name, including an empty one, leaves the widget where it is.
    return isWindow ? Position::WindowCenter : Position::NoMove;
}

QSize scaledSize(const QObject* object)
{
    const QSize size = KAppPropertyParser::parseAsSize(object->property("widgetSize"));
    // An invalid size is returned unscaled, so that callers can still recognise it as not set.
    return size.isValid() ? Scaling::dpiScaledSize(size) : size;
}

} // namespace

KAppProxyWidgetSizePosition::KAppProxyWidgetSizePosition(const QObject* object)
    : m_posType(posTypeOf(object->property("widgetPosType").toString()))
    , m_size(scaledSize(object))
{}

KAppProxyWidgetSizePosition::KAppProxyWidgetSizePosition(const QString& posType, const QSize& size)
    : m_posType(posTypeOf(posType))
    , m_size(size)
{}

void KAppProxyWidgetSizePosition::adjustSize(QWidget* widget) const
{
    if (widget && m_size.isValid())
        widget->resize(m_size);
}

void KAppProxyWidgetSizePosition::adjustPosition(QWidget* widget) const
{
    if (!widget || m_posType == NoMove)
        return;
    const QWidget* const parent = widget->parentWidget();
    if (m_posType == WindowCenter && parent)
        return placeOver(widget, parent);
    // Also reached for "window" if the widget has no parent: it is then centred on its own screen.
    const QRect area = (parent ? parent : widget)->screen()->availableGeometry();
    placeWindow(widget, area.center(), area);
}

void KAppProxyWidgetSizePosition::adjustSizeAndPosition(QWidget* widget) const
{
    // The size comes first, so that the position is worked out for the final size.
    adjustSize(widget);
    adjustPosition(widget);
}
