/*
 * Works out and paints the look that text and number fields share: frame colours, the shadow
 * inside the border, the position of a label's text and the style of the context menu. Colours
 * come from the theme class, with built-in ones as fallbacks. face() just fills a description that
 * the caller hands to the drawing helper, whereas drawInnerShadow() paints at once. Nothing is
 * kept between calls, so callers pass the theme class and shape each time.
 */
#include "ui/editors/EditorFrame.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;

namespace {

constexpr QRgb UsualWarningBackground = 0xFFFEECEB;
constexpr QRgb UsualWarningBorder = 0xFFEE544B;
constexpr int DisabledBackgroundLighter = 150;
constexpr int DisabledBorderLighter = 130;
constexpr QRgb UsualShadow = 0x3D0D0D0D;

void setWarningColors(KDrawBackGroundColorArgs& colors)
{
    const auto colorOf = [&colors](const QString& property, const QColor& usual) {
        return getColorFromTheme(colors.themeClass, colors.propPrefix + property, usual);
    };
    const QString background = QStringLiteral("background");
    const QString border = QStringLiteral("border");
    colors.bgNormal = colors.bgHover = colors.bgDown = colorOf(background, UsualWarningBackground);
    // The normal colour has to be set before this, since the fallback for disabled fields is a
    // lighter shade of it.
    colors.bgDisabled = colorOf(attachPropState(background, StateDisable),
                                colors.bgNormal.lighter(DisabledBackgroundLighter));
    colors.borderNormal = colors.borderHover = colors.borderDown = colorOf(border, UsualWarningBorder);
    colors.borderDisabled =
        colorOf(attachPropState(border, StateDisable), colors.borderNormal.lighter(DisabledBorderLighter));
}

void setPlainColors(KDrawBackGroundColorArgs& colors)
{
    colors.bgNormal = Qt::white;
    // fromRgba() keeps the alpha byte, which the QColor constructor for a QRgb would drop. Here
    // 0x1E is 30 of 255, a border of about 12 percent opacity.
    colors.borderNormal = QColor::fromRgba(0x1E0D0D0D);
    colors.borderHover = QColor::fromRgba(0x3D0D0D0D);
    colors.borderDown = QColor::fromRgba(0xFF0A6CFF);
    colors.borderDisabled = QColor::fromRgba(0x1A0D0D0D);
}

} // namespace

QString EditorFrame::warningPrefix()
{
    return QStringLiteral("warning");
}

QColor EditorFrame::warningBackground(bool enabled)
{
    // A factor of 150 multiplies the HSV value by 1.5. This colour's value of 254 then exceeds the
    // maximum, and QColor takes the excess from the saturation. As that is below 8 percent, the
    // disabled background becomes white.
    const QColor color(UsualWarningBackground);
    return enabled ? color : color.lighter(DisabledBackgroundLighter);
}

KDrawBackGroundExArgs EditorFrame::face(const QString& themeClass, const Shape& shape, bool isWarning)
{
    KDrawBackGroundExArgs look;
    look.roundFlags = shape.roundFlags;
    look.radius = shape.radius;
    look.borderMode = shape.hasBorder ? KDrawBackGroundExArgs::BorderAround : KDrawBackGroundExArgs::NoBorder;
    look.fixedGeometry = true;
    KDrawBackGroundColorArgs& colors = look.colorArgs;
    colors.useColorArgs = isWarning || themeClass.isEmpty();
    colors.radius = shape.radius;
    if (isWarning) {
        colors.roundFlags = shape.roundFlags;
        colors.themeClass = themeClass;
        colors.propPrefix = warningPrefix();
        colors.renderHints = getHintFromTheme(themeClass, QStringLiteral("RenderHints"), 1);
        colors.roundAlphaBgHint = getHintFromTheme(themeClass, QStringLiteral("RoundAlphaBgHint"), 0);
        setWarningColors(colors);
    } else if (themeClass.isEmpty()) {
        colors.renderHints = 1;
        colors.roundAlphaBgHint = 1;
        setPlainColors(colors);
    }
    return look;
}

void EditorFrame::drawInnerShadow(QPainter* painter, const QStyleOption& option, const QString& themeClass,
                                  const Shape& shape, int offsetY, int blurRadius, const QString& prefix)
{
    const int width = scaledHint(themeClass, prefix + "borderWidth", themeClass.isEmpty() ? 1 : 0);
    // As a fallback, hasBorder counts as 1 or 0, so without a theme hint a borderless field gets
    // no shadow. A width that fell back to 0 under a theme class ends here, too.
    if (option.state & (QStyle::State_HasFocus | QStyle::State_MouseOver) || width < 1 ||
        getHintFromTheme(themeClass, prefix + "borderWrapType", shape.hasBorder) != 1)
        return;
    QColor color = getColorFromTheme(
        themeClass, tryGetColorPropertyName(themeClass, QStringLiteral("shadow"), prefix, &option), QColor());
    if (!color.isValid() && themeClass.isEmpty())
        color = QColor::fromRgba(UsualShadow);
    if (!color.isValid() || color.alpha() == 0)
        return;

    KDrawShadowArgs shadow(themeClass);
    shadow.rect = option.rect.adjusted(width, width, -width, -width);
    shadow.radius = shape.radius;
    shadow.offsetX = 0;
    shadow.offsetY = offsetY * width;
    shadow.blurRadius = blurRadius * width;
    shadow.spreadRadius = 0;
    shadow.color = color;
    QPainterPath edge;
    edge.addRect(option.rect);
    painter->save();
    // The clip is the outer rectangle minus the rounded area inside the border, so the shadow
    // can't spill over the text. IntersectClip also respects a clip that the caller has set.
    painter->setClipPath(edge.subtracted(getBoundPath(shadow.rect, shape.radius, AllCorners)),
                         Qt::IntersectClip);
    drawShadowBorder(painter, shadow);
    painter->restore();
}

void EditorFrame::alignWithText(QLabel* label, const QLineEdit* edit, const QWidget* field)
{
    // Returns where a text widget shows its line.
    const int textTop =
        edit->mapTo(field, QPoint()).y() + (edit->height() - edit->fontMetrics().height() + 1) / 2;
    // A top margin pushes the label's text down to the field's line. If the line starts at 7 and
    // the label at 2, the margin is 5; a label that starts lower than the line gets 0.
    QMargins margins = label->contentsMargins();
    margins.setTop(qMax(0, textTop - label->mapTo(field, QPoint()).y()));
    label->setAlignment((label->alignment() & Qt::AlignHorizontal_Mask) | Qt::AlignTop);
    if (margins != label->contentsMargins())
        label->setContentsMargins(margins);
}

void EditorFrame::setUpMenu(QMenu* menu, const QStyle* style)
{
    // The menu deletes itself when it closes, under every style, so callers must not use or delete
    // it afterwards.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    if (!qobject_cast<const NuvoStyle*>(style))
        return;
    menu->setProperty(VuviZi::Prop_LiteMenuBased, true);
    NuvoStyle::stylizePopup(menu, style, true);
}
