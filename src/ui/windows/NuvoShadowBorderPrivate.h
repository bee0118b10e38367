#pragma once

#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"

#include <QTimer>

#include <tuple>

// A soft shadow below the host that the style knows nothing of.
class NuvoShadowBorder::DropShadowHelper
{
public:
    explicit DropShadowHelper(PaintingMethod method);

    void applyDropShadowType(DropShadowType type);
    // How far it blurs; the margins around the host are that deep, and shifted by the offset.
    int blur() const { return width + qMax(offsetX, offsetY); }
    QMargins margins() const;

    // In the shadow window's rectangle, around its host.
    void drawDropShadow(QPainter* painter, const QRect& rect, const QWidget* host, int hostRadius);
    // What would be seen of it around the host's round corners if the host weren't opaque.
    void paintHostCorners(QPainter* painter, const QRect& host);

    PaintingMethod paintingMethod;
    QColor shadowColor; // invalid: the theme's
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

    // A small shadow, to be stretched over hosts of any size, and what it looks like.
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
    // A drop shadow reaches too far from the host to have edges for the mouse.
    bool resizesHost() const { return needResize && !dropShadow; }

    HostFollower follower;
    NuvoStyleOptionShadowBorder option;
    std::unique_ptr<DropShadowHelper> dropShadow;
    QMetaObject::Connection opacityConnection;
    WindowResizing resizing;
    QTimer reExposeTimer;
    QString borderThemeClass;
    PaintingMethod paintingMethod = NormalShadow;

    // Of the shape that the window has.
    QRect shapedGeometry;
    QRect shapedHost;
    int shapedRadius = 0;
    int shapedIntrusion = 0;
    bool shapedPlain = false;

    QRegion hostMask; // as long as it needs one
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
