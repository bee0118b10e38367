/*
 * Paints a dialog's surface: first the shadow in the margins around it, then the background inside
 * them. paintEvent() and styledDraw() end in the same draw(), one with an option built from the
 * dialog, the other with the caller's. The option's palette supplies colours only if the theme
 * doesn't know the theme class.
 */
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/windows/NuvoDialog.h"

#include <QPainter>

using namespace KDrawHelper;

void NuvoDialog::initStyleOption(KStyleOptionLiteWidget& option) const
{
    option.initFrom(this);
    option.contentsMargins = contentsMargins();
    // Radius 0 also turns off the round flags and antialiasing in drawBackground().
    option.borderRadius = isInWindowFrame() ? 0 : borderRadius();
    option.roundFlag = AllCorners;
    option.themeClass = themeClassName();
    option.fontMetrics = QFontMetrics(getThemeSupports()->textFontWithTheme(option.themeClass));
}

void NuvoDialog::paintEvent(QPaintEvent*)
{
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    QPainter painter(this);
    draw(&option, &painter);
}

void NuvoDialog::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for an option of another type, and draw() then paints nothing.
    draw(qstyleoption_cast<const KStyleOptionLiteWidget*>(option), painter);
}

void NuvoDialog::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    drawShadow(option, painter, option->rect);
    drawBackground(option, painter, option->rect);
}

void NuvoDialog::drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter, const QRect& rect) const
{
    if (!option || !painter || rect.isEmpty() || needFullStrentch())
        return;
    const QMargins margins = shadowMargins();
    const QString themeClass = option->themeClass.isEmpty() ? themeClassName() : option->themeClass;
    // Margins that use up the rectangle leave no room for a dialog: a width of 40 less 20 on each
    // side is 0, which isn't valid. A theme can turn the shadow off with a hint of 0 or less.
    if (!rect.marginsRemoved(margins).isValid() || getHintFromTheme(themeClass, "shadow", 1) <= 0)
        return;
    KDrawShadowArgs args;
    args.rect = rect;
    args.themeClass = themeClass;
    args.shadowMargins = margins;
    args.radius = borderRadius();
    const QColor shadow = option->palette.color(QPalette::Shadow);
    if (!hasThemeClass(themeClass) && shadow.isValid())
        args.color = shadow;
    drawShadowBorder(painter, args);
}

void NuvoDialog::fillBehindOutline(QPainter* painter, const QString& themeClass) const
{
    if (!isCutToOutline())
        return;
    // The order counts: an opaque border colour covers the background colour. Colours that the
    // theme lacks are skipped.
    for (const char* const name : {"background", "border"}) {
        const QColor color = getColorFromTheme(themeClass, name, QColor());
        if (color.isValid())
            painter->fillRect(rect(), color);
    }
}

void NuvoDialog::drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                                const QRect& rect) const
{
    if (!option || !painter || rect.isEmpty())
        return;
    const bool isFull = needFullStrentch();
    const QRect inner = isFull ? rect : rect.marginsRemoved(shadowMargins());
    if (!inner.isValid())
        return;
    const QString themeClass = option->themeClass.isEmpty() ? themeClassName() : option->themeClass;
    const int radius = isFull ? 0 : option->borderRadius;
    // Has to come before the composition mode is changed and before the background, which is drawn
    // over this fill.
    fillBehindOutline(painter, themeClass);

    painter->save();
    painter->setRenderHint(QPainter::Antialiasing, radius > 0);
    // Source mode replaces the pixels below instead of blending with them, so a translucent
    // background doesn't let the shadow painted earlier show through.
    if (!shadowOverlappedMode())
        painter->setCompositionMode(QPainter::CompositionMode_Source);
    KDrawBackGroundExArgs args;
    args.roundFlags = radius > 0 ? option->roundFlag : 0;
    args.radius = radius;
    args.fixedGeometry = true;
    if (!hasThemeClass(themeClass)) {
        const QColor window = option->palette.color(QPalette::Window);
        const QColor background = window.isValid() ? window : option->palette.color(QPalette::Base);
        KDrawBackGroundColorArgs& colors = args.colorArgs;
        // The dialog looks the same in each state, so hovering or pressing doesn't change its
        // colour.
        colors.bgNormal = colors.bgHover = colors.bgDown = colors.bgDisabled = background;
        colors.borderNormal = colors.borderHover = colors.borderDown = colors.borderDisabled =
            option->palette.color(QPalette::AlternateBase);
        colors.renderHints = int(painter->renderHints());
        colors.radius = radius;
        colors.roundFlags = args.roundFlags;
        colors.useColorArgs = true;
    }
    drawBackGround(painter, inner, themeClass, option, args);
    painter->restore();
}
