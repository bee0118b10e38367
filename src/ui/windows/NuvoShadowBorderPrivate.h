#pragma once

#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"

#include <QTimer>

#include <tuple>

// A soft shadow below the host, which is painted without the style.
class NuvoShadowBorder::DropShadowHelper
{
public:
    explicit DropShadowHelper(PaintingMethod method);

    void applyDropShadowType(DropShadowType type);
    // Returns how far the shadow is blurred, in screen pixels.
    int blur() const { return width + qMax(offsetX, offsetY); }
    QMargins margins() const;

    // Draws the shadow in `rect`, the shadow window's rectangle.
    void drawDropShadow(QPainter* painter, const QRect& rect, const QWidget* host, int hostRadius);
    // Draws the shadow on the host's own corners, outside the round outline.
    void paintHostCorners(QPainter* painter, const QRect& host);

    PaintingMethod paintingMethod;
    QColor shadowColor; // if invalid, the theme's
    QColor borderColor;
    QPoint offset;
    double opacity = 1.0;
    bool grabHostCorners = false;
    int width = -1;
    int offsetX = 0;
    int offsetY = 0;
    int radius = 0;

private:
    QColor color() const;
    void drawThemeShadowBorder(QPainter* painter, const QRect& rect, const QWidget* host,
                               int hostRadius) const;
    void drawBlurred(QPainter* painter, const QRect& rect);

    // An image of a small shadow, which is stretched for hosts of any size.
    QPixmap m_picture;
    std::tuple<int, int, QRgb, QPoint> m_pictureLook;
};

struct NuvoShadowBorder::Private
{
    explicit Private(NuvoShadowBorder* shadow);

    QWidget* host() const { return follower.host(); }
    QRadialGradient* cornerGradient(Qt::Corner corner);
    int adjustedRadius(int requested) const;
    int displayedIntrusion() const;
    // Returns whether the user can resize the host. A drop shadow is too large to have edges for the mouse.
    bool resizesHost() const { return needResize && !dropShadow; }

    HostFollower follower;
    NuvoStyleOptionShadowBorder option;
    std::unique_ptr<DropShadowHelper> dropShadow;
    QMetaObject::Connection opacityConnection;
    WindowResizing resizing;
    QTimer reExposeTimer;
    QString borderThemeClass;
    PaintingMethod paintingMethod = NormalShadow;

    // The values for which the window's present shape was calculated.
    QRect shapedGeometry;
    QRect shapedHost;
    int shapedRadius = 0;
    int shapedIntrusion = 0;
    bool shapedPlain = false;

    QRegion hostMask; // empty if the host isn't cut
    QMargins shadowMargins;
    QMargins hostShrinkMargins;
    bool needResize = false;
    bool needCheckWinState = false;
    bool hostTransparent = false;
    bool exitingMaximized = false;
    bool shownOnce = false;
    bool forceHide = false;
    bool translucent = false;
    bool retainToParent = false;
};
