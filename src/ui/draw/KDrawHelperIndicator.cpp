/*
 * Draws check box and radio button indicators from the skin's icons, or through the widget's style
 * if the icon has no picture. Both public functions choose an icon by size, check state and
 * highlight, then test it with hasPicture(). A clip path marks the part where the mark is already
 * visible during an animation. The check box rebuilds the rest from the same pixmap, whereas the
 * radio button paints its unchecked icon underneath.
 */
#include "ui/draw/KDrawHelperIndicator.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/kuiopt.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>
#include <QStyleOptionButton>
#include <QWidget>

using namespace KDrawHelper;

namespace {

constexpr double UsualSize = 16.0;

// The indicator of the widget's style, for skins without an icon.
struct StyleIndicator
{
    QStyle::PrimitiveElement element;
    QStyle::SubElement place;
};
constexpr StyleIndicator CheckBox = {QStyle::PE_IndicatorCheckBox, QStyle::SE_CheckBoxIndicator};
constexpr StyleIndicator RadioButton = {QStyle::PE_IndicatorRadioButton, QStyle::SE_RadioButtonIndicator};

bool hasUsualSize(const QRect& rect)
{
    // The comparison is with the scaled size: where scaled() turns 16 into 24, only 24 x 24 counts
    // as usual.
    const int side = scaled(UsualSize);
    return rect.size() == QSize(side, side);
}

QString nameFor(const QWidget* widget, const QString& name)
{
    return checkCleanSurface(widget) ? "clean_" + name : name;
}

// Returns the icon. The one for the usual size contains all looks. For other sizes, each look has its own
// icon.
QIcon plainIcon(const QString& name, const QRect& rect, bool on, const QWidget* widget)
{
    // `on` has no effect here, because the mode and state passed when painting select the look
    // from the one icon.
    if (hasUsualSize(rect))
        return loadIcon(nameFor(widget, name), widget, IconDimensionMedium);
    // A checked "checkbox" in another size gives "checkbox_m_16_selected", followed by the same
    // name with "_hover", "_click" and "_disable".
    const QString look = nameFor(widget, name) + "_m_16_" + (on ? "selected" : "unselected");
    return loadIcon(QString("%1;%1_hover;%1_click;%1_disable").arg(look), widget);
}

QIcon checkBoxIcon(const QRect& rect, Qt::CheckState state, const QWidget* widget, bool highlight,
                   const QIcon& customIcon)
{
    // The order matters: the partly checked look comes before everything else, and a highlighted
    // check comes before customIcon. An unchecked box ignores the highlight.
    if (state == Qt::PartiallyChecked)
        return loadIcon(highlight ? "checkbox_highlight_semiselect" : nameFor(widget, "checkbox_semiselect"),
                        widget, IconDimensionMedium);
    if (state == Qt::Checked && highlight)
        return loadIcon("checkbox_highlight", widget, IconDimensionMedium);
    if (hasUsualSize(rect) && !customIcon.isNull())
        return customIcon;
    return plainIcon("checkbox", rect, state == Qt::Checked, widget);
}

// Translates the icon mode into the flags that drawByStyle() has cleared. A disabled indicator is
// expressed by the missing State_Enabled, so it adds nothing.
QStyle::State styleState(QIcon::Mode mode)
{
    switch (mode) {
    case QIcon::Disabled:
        return QStyle::State_None;
    case QIcon::Active:
        return QStyle::State_Enabled | QStyle::State_MouseOver;
    case QIcon::Selected:
        return QStyle::State_Enabled | QStyle::State_Sunken;
    case QIcon::Normal:
        break;
    }
    return QStyle::State_Enabled;
}

QStyle::State styleState(Qt::CheckState state)
{
    if (state == Qt::PartiallyChecked)
        return QStyle::State_NoChange;
    return state == Qt::Checked ? QStyle::State_On : QStyle::State_Off;
}

void drawByStyle(QPainter* painter, const QRect& rect, QStyle::State state, const QWidget* widget,
                 const StyleIndicator& indicator)
{
    if (!widget)
        return;
    QStyleOptionButton option;
    option.initFrom(widget);
    // initFrom() copies the widget's own state, which may differ from the mode to draw. These
    // flags are cleared so that only the caller's mode counts, while others, such as the focus,
    // remain.
    option.state &= ~(QStyle::State_Enabled | QStyle::State_MouseOver | QStyle::State_Sunken);
    option.state |= state;
    const QStyle* style = widget->style();
    // Only the size of the style's indicator is used. Its place within the widget doesn't matter,
    // because the indicator is centred in rect.
    option.rect =
        kuiopt::calcCenterRect(rect, style->subElementRect(indicator.place, &option, widget).size());
    style->drawPrimitive(indicator.element, &option, painter, widget);
}

// Covers 60 percent of each side: 12 of 20, which leaves 4 on each side. It is applied to both the
// target and the source, so the two areas correspond.
QRectF middleOf(const QRectF& rect)
{
    return kuiopt::calcCenterRectF(rect, rect.size() * 0.6);
}

void drawPart(QPainter* painter, const QPainterPath& part, const QRectF& target, const QPixmap& pixmap,
              const QRectF& source)
{
    // Each part needs its own save and restore, or the clips would add up and the later parts
    // would vanish.
    painter->save();
    painter->setClipPath(part, Qt::IntersectClip);
    painter->drawPixmap(target, pixmap, source);
    painter->restore();
}

// Draws the whole image inside the path. Outside it, draws the frame, and the box's inside in the colour
// above the mark.
void drawRevealed(QPainter* painter, const QRect& rect, const QPixmap& pixmap, const QPainterPath& revealed)
{
    // The source is in device pixels and the target in the painter's units: a pixmap of 32 pixels
    // with a ratio of 2 is painted 16 wide. QIcon may return a smaller pixmap than requested, so
    // the target is centred rather than set to rect.
    const QRectF source(pixmap.rect());
    const QRectF target = kuiopt::calcCenterRectF(rect, source.size() / pixmap.devicePixelRatio());
    const QRectF inside = middleOf(target);
    // A patch of 2 x 2 pixels at the top centre of the inside. Stretched over the whole inside, it
    // hides the mark with the box's own colour.
    const QRectF plainPatch =
        kuiopt::calcSubRect(middleOf(source), QSizeF(2, 2), Qt::AlignHCenter | Qt::AlignTop);

    QPainterPath box;
    box.addRect(rect);
    QPainterPath middle;
    middle.addRect(inside);
    // The three clips don't overlap: the frame, the inside, and the revealed part, from which both
    // others are cut out. Thus a translucent pixmap isn't painted twice in one place.
    drawPart(painter, box - middle - revealed, target, pixmap, source);
    drawPart(painter, middle - revealed, inside, pixmap, plainPatch);
    drawPart(painter, revealed, target, pixmap, source);
}

} // namespace

namespace KDrawHelper {

void drawCheckBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode, Qt::CheckState state,
                      const QWidget* widget, bool highlight, const QPainterPath& clip,
                      const QIcon& customIcon)
{
    if (!painter || !rect.isValid())
        return;
    const QIcon icon = checkBoxIcon(rect, state, widget, highlight, customIcon);
    if (!hasPicture(icon)) {
        // The style draws the complete indicator, so the clip has no effect here.
        drawByStyle(painter, rect, styleState(mode) | styleState(state), widget, CheckBox);
        return;
    }
    // A partly checked box uses the On pictures, like a checked one.
    const QIcon::State iconState = state == Qt::Unchecked ? QIcon::Off : QIcon::On;
    // The pixmap is only needed for an animation. If there is no clip, or the icon yields no
    // pixmap, the icon is painted whole.
    const QPixmap pixmap = clip.isEmpty() ? QPixmap() : icon.pixmap(rect.size(), mode, iconState);
    if (pixmap.isNull())
        icon.paint(painter, rect, Qt::AlignCenter, mode, iconState);
    else
        drawRevealed(painter, rect, pixmap, clip);
}

void drawRadioBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state,
                      const QWidget* widget, bool highlight, const QPainterPath& clip)
{
    if (!painter || !rect.isValid())
        return;
    const bool on = state == QIcon::On;
    const QIcon icon = on && highlight ? loadIcon("radiobutton_highlight", widget, IconDimensionMedium)
                                       : plainIcon("radiobutton", rect, on, widget);
    if (!hasPicture(icon)) {
        drawByStyle(painter, rect, styleState(mode) | (on ? QStyle::State_On : QStyle::State_Off), widget,
                    RadioButton);
        return;
    }
    painter->save();
    if (!clip.isEmpty()) {
        // The unchecked icon is painted in full before the clip is set, so the outline stays
        // visible where the checked one is cut off.
        plainIcon("radiobutton", rect, false, widget).paint(painter, rect);
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setClipPath(clip, Qt::IntersectClip);
    }
    icon.paint(painter, rect, Qt::AlignCenter, mode, state);
    // Also removes the clip and the antialiasing set for the animation.
    painter->restore();
}

} // namespace KDrawHelper
