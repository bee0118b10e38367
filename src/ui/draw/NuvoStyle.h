#pragma once

#include <QMargins>
#include <QProxyStyle>
#include <QRectF>

#include "platform/Export.h"

// The application style of the widget toolkit, and the scaling of every size in it: sizes are written in
// design pixels for a 96-DPI screen and scaled where they are used. A scaled value becomes an int by
// truncation.
class CORVANE_EXPORT NuvoStyle : public QProxyStyle
{
    Q_OBJECT

public:
    explicit NuvoStyle(QStyle* baseStyle = nullptr);
    ~NuvoStyle() override;

    virtual void setStyleToApp();

    // The scale factor of the screen: its logical DPI over 96.
    static double dpi();
    static double dpiScaled(double value);
    static QMargins dpiScaledMargins(const QMargins& margins);
    static QMargins dpiScaledMargins(int left, int top, int right, int bottom);
    static QPoint dpiScaledPoint(const QPoint& point);
    static QPoint dpiScaledPoint(int x, int y);
    static QRect dpiScaledRect(const QRect& rect);
    static QRect dpiScaledRect(int x, int y, int width, int height);
    static QRect dpiScaledRect(const QPoint& topLeft, const QPoint& bottomRight);
    static QRect dpiScaledRect(const QPoint& topLeft, const QSize& size);
    static QSize dpiScaledSize(const QSize& size);
    static QSize dpiScaledSize(int width, int height);

    // Like dpiScaled, and smaller in proportion on a primary screen of less than 1080 pixels in height.
    static int screenHeightScaled(int height);

    // The host's own factor for sizes that follow the font. The DPI factor ignores the screen until the host
    // sets one.
    static void setUIFontScaleFactor(double factor);
    static double uiFontScaled(double value);
    static QPoint uiFontScaledPoint(const QPoint& point);
    static QPointF uiFontScaledPoint(const QPointF& point);
    static QSize uiFontScaledSize(const QSize& size);
    static QSizeF uiFontScaledSize(const QSizeF& size);
    static QRect uiFontScaledRect(const QRect& rect);
    static QRectF uiFontScaledRect(const QRectF& rect);
    static double uiFontDpiScaled(double value);
    static QPoint uiFontDpiScaledPoint(const QPoint& point);
    static QPointF uiFontDpiScaledPoint(const QPointF& point);
    static QSize uiFontDpiScaledSize(const QSize& size);
    static QSizeF uiFontDpiScaledSize(const QSizeF& size);
    static QRect uiFontDpiScaledRect(const QRect& rect);
    static QRectF uiFontDpiScaledRect(const QRectF& rect);

    // Margins that centre a text in a line; text and margins together are always even in height.
    static QMargins calcTextMargins(int textHeight, int lineHeight, bool scale);
    static void calcTextMargins(int textHeight, int lineHeight, int& top, int& bottom, bool scale);

    // Makes a widget a translucent frameless popup. Negative values stand for the defaults.
    static void stylizePopup(QWidget* popup, const QStyle* style, bool shadow = false, int blurRadius = -1,
                             int alpha = -1, int windowFlags = -1, const QPoint& offset = QPoint());

    // True on a foldable computer. None is supported.
    static bool cocoaStyliaztion();
};
