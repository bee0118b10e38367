/*
 * Converts design pixels, of which 96 make an inch, to pixels of the primary screen. At 144 dpi,
 * 10 becomes 15; without a screen, a length stays as it is.
 */
#include "platform/krt/scaling.h"

#include <QGuiApplication>
#include <QScreen>

namespace krt {

namespace {
constexpr double DesignDpi = 96;
} // namespace

double logicalDpiY()
{
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen ? screen->logicalDotsPerInchY() : DesignDpi;
}

double dpiScaled()
{
    return dpiScaledValue(1);
}

double dpiScaledValue(double value)
{
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen ? value * screen->logicalDotsPerInch() / DesignDpi : value;
}

} // namespace krt
