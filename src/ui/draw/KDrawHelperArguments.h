#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QColor>
#include <QFont>
#include <QMargins>
#include <QPainterPath>
#include <QRect>
#include <QString>

#include <functional>

class QWidget;

// The optional settings of the drawing functions. Corners are given as flags: 1 top-left, 2 top-right,
// 4 bottom-left, 8 bottom-right.
namespace KDrawHelper {

constexpr int AllCorners = 15;

// The outline of a shape from its rectangle, corner radius and rounded corners.
using PathFunction = std::function<QPainterPath(const QRect& rect, int radius, int roundFlags)>;

// States whose suffix is left off a property's name.
struct KDrawStateIgnoreOptions
{
    bool ignoreHover = false;
    bool ignoreDown = false;
    bool ignoreFocus = false;
    bool ignoreSelected = false;
};

// Colours that a widget brings itself, in place of the theme's. Corners, radius, border width and render
// hints stand in only for what the theme lacks under the class and prefix given here.
struct CORVANE_EXPORT KDrawBackGroundColorArgs
{
    KDrawBackGroundColorArgs();

    QString themeClass;
    QString propPrefix;
    QColor bgNormal, bgHover, bgDown, bgDisabled;
    QColor borderNormal, borderHover, borderDown, borderDisabled;
    int borderWidth; // one design pixel of the screen on which the record was made
    int renderHints = -1;
    int roundAlphaBgHint = 0;
    int roundFlags = AllCorners;
    int radius = 0;
    bool useColorArgs = false; // nothing above counts without it
};

struct KDrawBackGroundExArgs
{
    enum BorderMode {
        NoBorder,
        BorderAround, // the background ends where the border begins
        BorderOverBackground,
    };

    int roundFlags = AllCorners;
    int radius = 0;
    int borderMode = BorderAround;
    double hoverProgress = -1.0; // 0 to 1 while a hover animation runs
    double coverOpacity = 0.0;
    PathFunction pathFunc;
    bool dpiScaledBorder = true;
    bool layer = false; // a window's own background: opaque, and drawn wherever the theme knows the class
    bool fixedGeometry = false; // corners and radius as given here and not as the theme says
    KDrawStateIgnoreOptions borderIgnore;
    QWidget* mainWindow = nullptr; // for images that continue the main window's
    QPainterPath clipOutPath;      // stays free
    QRect mainWindowImageRect;
    KDrawBackGroundColorArgs colorArgs;
    QString propPrefix;
};

// Text colours that a widget brings itself, in place of the theme's.
struct KDrawTextColorArgs
{
    QString themeClass;
    QString propPrefix;
    QFont font;
    QColor textNormal, textHover, textDown, textDisabled;
    bool useColorArgs = false;
};

// A soft shadow around a rounded rectangle. Whole numbers that are InvalidHint come from the theme class. A
// copy is always complete: it fills what its source left open.
struct CORVANE_EXPORT KDrawShadowArgs
{
    KDrawShadowArgs() = default;
    explicit KDrawShadowArgs(const QString& themeClass);
    KDrawShadowArgs(const KDrawShadowArgs& other);
    KDrawShadowArgs(KDrawShadowArgs&& other) = default;
    KDrawShadowArgs& operator=(const KDrawShadowArgs& other) = default;
    KDrawShadowArgs& operator=(KDrawShadowArgs&& other) = default;

    void initFrom(const QString& themeClass);
    // The fallback stands in for what the theme lacks.
    void initFrom(const QString& themeClass, const KDrawShadowArgs& fallback);

    int radius = InvalidHint;
    int renderHints = InvalidHint;
    int curve = InvalidHint; // a QEasingCurve::Type: how the shadow fades
    int offsetX = InvalidHint;
    int offsetY = InvalidHint;
    int blurRadius = InvalidHint;
    int spreadRadius = InvalidHint;
    QRect rect;
    QColor color;
    QString themeClass;
    QMargins shadowMargins; // all 0: they follow from blur, spread and offsets
};

enum PresetShadowType { PresetShadowBoxSmall };

// The theme's shadow of that size for a box; args.rect becomes the place that it needs around the box. False
// for a type that there isn't.
CORVANE_EXPORT bool getPresetShadowArgs(PresetShadowType type, const QRect& box, KDrawShadowArgs& args);

} // namespace KDrawHelper
