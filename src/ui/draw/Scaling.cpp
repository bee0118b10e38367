/*
 * Multiplies lengths, points, sizes and rectangles by one of three factors: the screen's, the
 * font's, or the product of both. The screen factor is fetched through dpiScaled() on each call,
 * while the other two are kept in variables that setUIFontScaleFactor() fills and that are 1 until
 * then. Integer results are cut off towards zero, one coordinate at a time; the floating-point
 * overloads keep their fractions.
 */
#include "ui/draw/Scaling.h"

#include "platform/krt/scaling.h"

#include <QGuiApplication>
#include <QScreen>

namespace {

constexpr int DesignScreenHeight = 1080;

// Set on the GUI thread while the program starts, and only read after that.
double uiFontScaleFactor = 1.0;
double uiFontDpiFactor = 1.0;

QPoint scaled(const QPoint& point, double factor)
{
    return QPoint(int(point.x() * factor), int(point.y() * factor));
}

QSize scaled(const QSize& size, double factor)
{
    return QSize(int(size.width() * factor), int(size.height() * factor));
}

// Scales the size and not the far edge, so neighbours can drift apart: at 1.5, x 1 and width 3
// become 1 and 4, which ends at 5, while a neighbour at 4 moves to 6.
QRect scaled(const QRect& rect, double factor)
{
    return QRect(scaled(rect.topLeft(), factor), scaled(rect.size(), factor));
}

QRectF scaled(const QRectF& rect, double factor)
{
    return QRectF(rect.topLeft() * factor, rect.size() * factor);
}

} // namespace

double Scaling::dpi()
{
    return dpiScaled(1.0);
}

double Scaling::dpiScaled(double value)
{
    return krt::dpiScaledValue(value);
}

QMargins Scaling::dpiScaledMargins(const QMargins& margins)
{
    return dpiScaledMargins(margins.left(), margins.top(), margins.right(), margins.bottom());
}

QMargins Scaling::dpiScaledMargins(int left, int top, int right, int bottom)
{
    return QMargins(int(dpiScaled(left)), int(dpiScaled(top)), int(dpiScaled(right)), int(dpiScaled(bottom)));
}

QPoint Scaling::dpiScaledPoint(const QPoint& point)
{
    return dpiScaledPoint(point.x(), point.y());
}

QPoint Scaling::dpiScaledPoint(int x, int y)
{
    return QPoint(int(dpiScaled(x)), int(dpiScaled(y)));
}

QRect Scaling::dpiScaledRect(const QRect& rect)
{
    return dpiScaledRect(rect.topLeft(), rect.size());
}

QRect Scaling::dpiScaledRect(int x, int y, int width, int height)
{
    return QRect(dpiScaledPoint(x, y), dpiScaledSize(width, height));
}

// QRect counts the bottom right corner as inside, so this differs from scaling a size. At 1.5, (9,
// 9) becomes (13, 13), which is 14 pixels wide from 0, while a width of 10 becomes 15.
QRect Scaling::dpiScaledRect(const QPoint& topLeft, const QPoint& bottomRight)
{
    return QRect(dpiScaledPoint(topLeft), dpiScaledPoint(bottomRight));
}

QRect Scaling::dpiScaledRect(const QPoint& topLeft, const QSize& size)
{
    return QRect(dpiScaledPoint(topLeft), dpiScaledSize(size));
}

QSize Scaling::dpiScaledSize(const QSize& size)
{
    return dpiScaledSize(size.width(), size.height());
}

QSize Scaling::dpiScaledSize(int width, int height)
{
    return QSize(int(dpiScaled(width)), int(dpiScaled(height)));
}

int Scaling::screenHeightScaled(int height)
{
    // Stays a fraction until the end, so that the result is truncated once. At scale 1, a height
    // of 200 on a screen 810 pixels high gives 0.75 * 200 = 150.
    const double scaledHeight = dpiScaled(height);
    const QScreen* screen = QGuiApplication::primaryScreen();
    if (!screen || screen->geometry().height() >= DesignScreenHeight)
        return int(scaledHeight);
    return int(screen->geometry().height() / double(DesignScreenHeight) * scaledHeight);
}

// Needs the final screen scale, because the product is computed once here and doesn't follow later
// changes of dpi().
void Scaling::setUIFontScaleFactor(double factor)
{
    uiFontScaleFactor = factor;
    uiFontDpiFactor = factor * dpi();
}

double Scaling::uiFontScaled(double value)
{
    return value * uiFontScaleFactor;
}

QPoint Scaling::uiFontScaledPoint(const QPoint& point)
{
    return scaled(point, uiFontScaleFactor);
}

QPointF Scaling::uiFontScaledPoint(const QPointF& point)
{
    return point * uiFontScaleFactor;
}

QSize Scaling::uiFontScaledSize(const QSize& size)
{
    return scaled(size, uiFontScaleFactor);
}

QSizeF Scaling::uiFontScaledSize(const QSizeF& size)
{
    return size * uiFontScaleFactor;
}

QRect Scaling::uiFontScaledRect(const QRect& rect)
{
    return scaled(rect, uiFontScaleFactor);
}

QRectF Scaling::uiFontScaledRect(const QRectF& rect)
{
    return scaled(rect, uiFontScaleFactor);
}

double Scaling::uiFontDpiScaled(double value)
{
    return value * uiFontDpiFactor;
}

QPoint Scaling::uiFontDpiScaledPoint(const QPoint& point)
{
    return scaled(point, uiFontDpiFactor);
}

QPointF Scaling::uiFontDpiScaledPoint(const QPointF& point)
{
    return point * uiFontDpiFactor;
}

// One multiplication truncates once: with factors 1.25 and 1.5, a width of 3 becomes 5 (from
// 5.625), while two steps would give 3 and then 4.
QSize Scaling::uiFontDpiScaledSize(const QSize& size)
{
    return scaled(size, uiFontDpiFactor);
}

QSizeF Scaling::uiFontDpiScaledSize(const QSizeF& size)
{
    return size * uiFontDpiFactor;
}

QRect Scaling::uiFontDpiScaledRect(const QRect& rect)
{
    return scaled(rect, uiFontDpiFactor);
}

QRectF Scaling::uiFontDpiScaledRect(const QRectF& rect)
{
    return scaled(rect, uiFontDpiFactor);
}
