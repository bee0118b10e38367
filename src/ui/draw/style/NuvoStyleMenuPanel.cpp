/*
 * Draws the background and border of a menu. The panel is the option's rectangle without the
 * margins kept for effects, and its look comes from the theme class or, if that doesn't exist,
 * from plain colours. A menu whose widget is known to NuvoAero is painted as a layer over its
 * window's background; others get an ordinary background.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/NuvoAero.h"
#include "ui/draw/NuvoAeroLayerPainter.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QPainter>
#include <QStyleOption>
#include <QWidget>

using namespace KDrawHelper;

namespace {

// Returns the look of a menu whose theme class doesn't exist.
KDrawBackGroundColorArgs plainPanel(const QPainter* painter, int radius)
{
    KDrawBackGroundColorArgs colors;
    colors.useColorArgs = true;
    colors.renderHints = painter->renderHints();
    colors.roundFlags = AllCorners;
    colors.radius = radius;
    const QColor layer = getCommonLayerThemeColor();
    colors.bgNormal = layer.isValid() ? layer : QColor(Qt::white);
    return colors;
}

} // namespace

void NuvoStyle::drawPrimitive_MenuPanel(const QStyleOption* option, QPainter* painter,
                                        const QWidget* widget) const
{
    if (!option || !painter || !widget)
        return;
    const QString themeClass = findObjectThemeClassName(widget);
    const QColor border = getColorFromTheme(themeClass, QStringLiteral("border"), QColor());
    // Without a border colour the width is 0, which also keeps the panel from shrinking below.
    const int borderWidth = border.isValid() ? scaledHint(themeClass, QStringLiteral("borderWidth"), 1) : 0;

    const auto effect = effectMargins(widget);
    QRect panel = option->rect - effect.value_or(QMargins());
    if (!panel.isValid())
        return;

    KDrawBackGroundExArgs look;
    // The shadow window of the toolkit's menus also draws their border.
    const bool shadow = !effect && getHintFromTheme(themeClass, QStringLiteral("shadow-Border"), 1) > 0 &&
                        platform::Compositing::isActive() &&
                        widget->findChild<NuvoShadowBorder*>(QString(), Qt::FindDirectChildrenOnly);
    // Leaves the outermost pixels to the shadow window, so that the border isn't drawn twice. A
    // border of 1 turns a panel of 200 by 300 into 198 by 298.
    if (shadow && borderWidth >= 1 && widget->inherits("NuvoMenu")) {
        look.borderMode = KDrawBackGroundExArgs::NoBorder;
        panel.adjust(borderWidth, borderWidth, -borderWidth, -borderWidth);
    }
    if (!hasThemeClass(themeClass))
        look.colorArgs = plainPanel(painter, pixelMetric(PM_MenuPanelBorderRadius));

    const NuvoAero* const aero = NuvoAero::appAero();
    // Returns before the cover is set, so an ordinary panel keeps the default opacity of look.
    if (!aero || !aero->hasWindow(widget)) {
        drawBackGround(painter, panel, themeClass, option, look);
        return;
    }
    // The menu continues the background of its window, under its own cover.
    look.coverOpacity = 0.3;
    NuvoAeroLayerPainter::drawLayer(painter, widget, panel, themeClass, option, &look);
}
