/*
 * Converts lengths, points, sizes, rectangles and margins from design pixels by one of three
 * factors: the screen's, the interface font's, or the product of both. Integer results drop their
 * fraction, while the floating-point overloads by font factor keep it. The font factors are shared
 * by the whole process and stay 1.0 until setUIFontScaleFactor() is called, so that call has to
 * come before layouts that use them. Two helpers build on this: calcTextMargins() centres text in
 * a line, and stylizePopup() prepares a popup window and its shadow.
 */
#include <QGraphicsDropShadowEffect>
#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

#include "platform/krt/scaling.h"
#include "ui/draw/style/NuvoStyle.h"

namespace {

constexpr int kDesignScreenHeight = 1080;

// Written on the GUI thread during start-up and only read afterwards.
double uiFontScaleFactor = 1.0;
// The product with dpi() as it was at the last call of setUIFontScaleFactor(). A later change of
// the screen's scale needs another call.
double uiFontDpiFactor = 1.0;

QPoint scaled(const QPoint& point, double factor)
{
    // int() cuts towards zero: (-3, 5) times 1.5 gives (-4, 7).
    return QPoint(int(point.x() * factor), int(point.y() * factor));
}

QSize scaled(const QSize& size, double factor)
{
    return QSize(int(size.width() * factor), int(size.height() * factor));
}

QRect scaled(const QRect& rect, double factor)
{
    // Position and size are cut separately, so neighbours can come apart by a pixel. At 1.5, x 3
    // with width 3 becomes x 4 with width 4 and ends before 8, while a neighbour at 6 moves to 9.
    return QRect(scaled(rect.topLeft(), factor), scaled(rect.size(), factor));
}

QRectF scaled(const QRectF& rect, double factor)
{
    return QRectF(rect.topLeft() * factor, rect.size() * factor);
}

} // namespace

// A factor rather than dots per inch: what one design pixel becomes.
double NuvoStyle::dpi()
{
    return dpiScaled(1.0);
}

double NuvoStyle::dpiScaled(double value)
{
    return krt::dpiScaledValue(value);
}

QMargins NuvoStyle::dpiScaledMargins(const QMargins& margins)
{
    return dpiScaledMargins(margins.left(), margins.top(), margins.right(), margins.bottom());
}

QMargins NuvoStyle::dpiScaledMargins(int left, int top, int right, int bottom)
{
    return QMargins(int(dpiScaled(left)), int(dpiScaled(top)), int(dpiScaled(right)), int(dpiScaled(bottom)));
}

QPoint NuvoStyle::dpiScaledPoint(const QPoint& point)
{
    return dpiScaledPoint(point.x(), point.y());
}

QPoint NuvoStyle::dpiScaledPoint(int x, int y)
{
    return QPoint(int(dpiScaled(x)), int(dpiScaled(y)));
}

QRect NuvoStyle::dpiScaledRect(const QRect& rect)
{
    return dpiScaledRect(rect.topLeft(), rect.size());
}

QRect NuvoStyle::dpiScaledRect(int x, int y, int width, int height)
{
    return QRect(dpiScaledPoint(x, y), dpiScaledSize(width, height));
}

QRect NuvoStyle::dpiScaledRect(const QPoint& topLeft, const QPoint& bottomRight)
{
    // QRect's bottom right corner belongs to the rectangle, so this isn't the same as scaling the
    // size. Doubling the corners (0, 0) and (9, 9) gives a width of 19, whereas the overload with
    // a size makes 20 of 10.
    return QRect(dpiScaledPoint(topLeft), dpiScaledPoint(bottomRight));
}

QRect NuvoStyle::dpiScaledRect(const QPoint& topLeft, const QSize& size)
{
    return QRect(dpiScaledPoint(topLeft), dpiScaledSize(size));
}

QSize NuvoStyle::dpiScaledSize(const QSize& size)
{
    return dpiScaledSize(size.width(), size.height());
}

QSize NuvoStyle::dpiScaledSize(int width, int height)
{
    return QSize(int(dpiScaled(width)), int(dpiScaled(height)));
}

int NuvoStyle::screenHeightScaled(int height)
{
    const double scaledHeight = dpiScaled(height);
    const QScreen* screen = QGuiApplication::primaryScreen();
    // Screens at least as high as the design, or no screen at all, leave the height at its plain
    // scaled value; it is never enlarged.
    if (!screen || screen->geometry().height() >= kDesignScreenHeight)
        return int(scaledHeight);
    // The division is done in double, as whole numbers would give 0. On a screen 540 high, a
    // scaled height of 300 becomes 150.
    return int(screen->geometry().height() / double(kDesignScreenHeight) * scaledHeight);
}

void NuvoStyle::setUIFontScaleFactor(double factor)
{
    uiFontScaleFactor = factor;
    uiFontDpiFactor = factor * dpi();
}

double NuvoStyle::uiFontScaled(double value)
{
    return value * uiFontScaleFactor;
}

QPoint NuvoStyle::uiFontScaledPoint(const QPoint& point)
{
    return scaled(point, uiFontScaleFactor);
}

QPointF NuvoStyle::uiFontScaledPoint(const QPointF& point)
{
    return point * uiFontScaleFactor;
}

QSize NuvoStyle::uiFontScaledSize(const QSize& size)
{
    return scaled(size, uiFontScaleFactor);
}

QSizeF NuvoStyle::uiFontScaledSize(const QSizeF& size)
{
    return size * uiFontScaleFactor;
}

QRect NuvoStyle::uiFontScaledRect(const QRect& rect)
{
    return scaled(rect, uiFontScaleFactor);
}

QRectF NuvoStyle::uiFontScaledRect(const QRectF& rect)
{
    return scaled(rect, uiFontScaleFactor);
}

double NuvoStyle::uiFontDpiScaled(double value)
{
    return value * uiFontDpiFactor;
}

QPoint NuvoStyle::uiFontDpiScaledPoint(const QPoint& point)
{
    return scaled(point, uiFontDpiFactor);
}

QPointF NuvoStyle::uiFontDpiScaledPoint(const QPointF& point)
{
    return point * uiFontDpiFactor;
}

QSize NuvoStyle::uiFontDpiScaledSize(const QSize& size)
{
    return scaled(size, uiFontDpiFactor);
}

QSizeF NuvoStyle::uiFontDpiScaledSize(const QSizeF& size)
{
    return size * uiFontDpiFactor;
}

QRect NuvoStyle::uiFontDpiScaledRect(const QRect& rect)
{
    return scaled(rect, uiFontDpiFactor);
}

QRectF NuvoStyle::uiFontDpiScaledRect(const QRectF& rect)
{
    return scaled(rect, uiFontDpiFactor);
}

QMargins NuvoStyle::calcTextMargins(int textHeight, int lineHeight, bool scale)
{
    int top = 0;
    int bottom = 0;
    calcTextMargins(textHeight, lineHeight, top, bottom, scale);
    return QMargins(0, top, 0, bottom);
}

void NuvoStyle::calcTextMargins(int textHeight, int lineHeight, int& top, int& bottom, bool scale)
{
    // Only the line height is scaled; textHeight must already be in device pixels.
    if (scale)
        lineHeight = int(dpiScaled(lineHeight));
    const int evenLineHeight = lineHeight + (lineHeight & 1);
    const int space = qMax(0, evenLineHeight - textHeight);
    const bool oddTotal = (space + textHeight) & 1;
    top = space / 2;
    bottom = space - top + (oddTotal ? 1 : 0);
}

void NuvoStyle::stylizePopup(QWidget* popup, const QStyle* style, bool shadow, int blurRadius, int alpha,
                             int windowFlags, const QPoint& offset)
{
    if (!popup || !style)
        return;
    const Qt::WindowFlags flags =
        windowFlags < 0 ? Qt::Popup | Qt::FramelessWindowHint : Qt::WindowFlags(QFlag(windowFlags));
    // Qt hides a visible widget when its window flags change, so this belongs before the popup is
    // shown. The system's own shadow is turned off in each case, even if no other is wanted.
    popup->setWindowFlags(flags | Qt::NoDropShadowWindowHint);
    // Lets what is behind the popup show through where it paints nothing, which a shadow drawn
    // inside the window needs.
    popup->setAttribute(Qt::WA_TranslucentBackground);
    if (!shadow)
        return;

    auto* effect = new QGraphicsDropShadowEffect(popup);
    // A negative radius asks the given style for its menu panel width; a negative alpha below
    // means 80.
    effect->setBlurRadius(blurRadius < 0 ? style->pixelMetric(QStyle::PM_MenuPanelWidth) : blurRadius);
    effect->setColor(QColor(0, 0, 0, alpha < 0 ? 80 : alpha));
    effect->setOffset(offset);
    // The popup takes ownership of the effect and deletes the one it had before.
    popup->setGraphicsEffect(effect);
}

bool NuvoStyle::cocoaStyliaztion()
{
    return false;
}
