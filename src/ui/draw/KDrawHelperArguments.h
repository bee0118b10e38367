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

// Optional settings of the drawing functions. Corners are flags: 1 for top left, 2 for top right, 4 for
// bottom left, 8 for bottom right.
namespace KDrawHelper {

constexpr int LeftCorners = 1 | 4;
constexpr int RightCorners = 2 | 8;
constexpr int TopCorners = 1 | 2;
constexpr int BottomCorners = 4 | 8;
constexpr int AllCorners = 15;

// Returns the outline of a shape from its rectangle, corner radius and rounded corners.
using PathFunction = std::function<QPainterPath(const QRect& rect, int radius, int roundFlags)>;

// States whose suffixes are not added to property names.
struct KDrawStateIgnoreOptions
{
    bool ignoreHover = false;
    bool ignoreDown = false;
    bool ignoreFocus = false;
    bool ignoreSelected = false;
};

// A widget's own background colours, which replace the theme's. Corners, radius, border width and render
// hints are only used if the theme has none for the given class and prefix.
struct CORVANE_EXPORT KDrawBackGroundColorArgs
{
    KDrawBackGroundColorArgs();

    QString themeClass;
    QString propPrefix;
    QColor bgNormal, bgHover, bgDown, bgDisabled;
    QColor borderNormal, borderHover, borderDown, borderDisabled;
    int borderWidth; // in screen pixels, initially one design pixel
    int renderHints = -1;
    int roundAlphaBgHint = 0;
    int roundFlags = AllCorners;
    int radius = 0;
    bool useColorArgs = false; // whether the members above are used
};

// Optional settings of drawBackGround().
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
    double hoverProgress = -1.0; // from 0 to 1 while a hover animation runs
    double coverOpacity = 0.0;
    PathFunction pathFunc;
    bool dpiScaledBorder = true;
    bool layer = false;         // whether it is a window's own background, which is opaque and always drawn
    bool fixedGeometry = false; // whether corners and radius replace the theme's
    KDrawStateIgnoreOptions borderIgnore;
    QWidget* mainWindow = nullptr; // the main window, whose images this background continues
    QPainterPath clipOutPath;      // the area that isn't painted
    QRect mainWindowImageRect;
    KDrawBackGroundColorArgs colorArgs;
    QString propPrefix;
};

// A widget's own text colours, which replace the theme's.
struct KDrawTextColorArgs
{
    QString themeClass;
    QString propPrefix;
    QFont font;
    QColor textNormal, textHover, textDown, textDisabled;
    bool useColorArgs = false;
};

// A soft shadow around a rounded rectangle. Numbers that are InvalidHint are read from the theme class. A
// copy is always complete, because copying reads the missing values.
struct CORVANE_EXPORT KDrawShadowArgs
{
    KDrawShadowArgs() = default;
    explicit KDrawShadowArgs(const QString& themeClass);
    KDrawShadowArgs(const KDrawShadowArgs& other);
    KDrawShadowArgs(KDrawShadowArgs&& other) = default;
    KDrawShadowArgs& operator=(const KDrawShadowArgs& other) = default;
    KDrawShadowArgs& operator=(KDrawShadowArgs&& other) = default;

    void initFrom(const QString& themeClass);
    // Uses `fallback` for values that the theme doesn't have.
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
    QMargins shadowMargins; // if all are 0, computed from blur, spread and offsets
};

enum PresetShadowType { PresetShadowBoxSmall };

// Sets `args` to the theme's shadow of the given type for the rectangle `box`. args.rect is then `box` with
// the space that the shadow needs around it. Returns false if the type is unknown.
CORVANE_EXPORT bool getPresetShadowArgs(PresetShadowType type, const QRect& box, KDrawShadowArgs& args);

} // namespace KDrawHelper
