#include "ui/draw/KDrawHelperIndicator.h"

#include "ui/draw/NuvoStyle.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>
#include <QStyleOptionButton>
#include <QWidget>

namespace {

constexpr double usualSize = 16.0;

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

void drawByStyle(QPainter* painter, const QRect& rect, QStyle::State state, const QWidget* widget)
{
    QStyleOptionButton option;
    option.initFrom(widget);
    option.state &= ~(QStyle::State_Enabled | QStyle::State_MouseOver | QStyle::State_Sunken);
    option.state |= state;
    const QStyle* style = widget->style();
    option.rect = kuiopt::calcCenterRect(
        rect, style->subElementRect(QStyle::SE_CheckBoxIndicator, &option, widget).size());
    style->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, painter, widget);
}

QRectF middleOf(const QRectF& rect)
{
    return kuiopt::calcCenterRectF(rect, rect.size() * 0.6);
}

void drawPart(QPainter* painter, const QPainterPath& part, const QRectF& target, const QPixmap& pixmap,
              const QRectF& source)
{
    painter->save();
    painter->setClipPath(part, Qt::IntersectClip);
    painter->drawPixmap(target, pixmap, source);
    painter->restore();
}

// The whole picture shows inside the path. Outside it the frame does, and the box's inside in the colour that
// it has above the mark.
void drawRevealed(QPainter* painter, const QRect& rect, const QPixmap& pixmap, const QPainterPath& revealed)
{
    const QRectF source(pixmap.rect());
    const QRectF target = kuiopt::calcCenterRectF(rect, source.size() / pixmap.devicePixelRatio());
    const QRectF inside = middleOf(target);
    const QRectF plainPatch =
        kuiopt::calcSubRect(middleOf(source), QSizeF(2, 2), Qt::AlignHCenter | Qt::AlignTop);

    QPainterPath box;
    box.addRect(rect);
    QPainterPath middle;
    middle.addRect(inside);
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
    const int usual = int(NuvoStyle::dpiScaled(usualSize));
    const bool plain = state == Qt::Unchecked || (state == Qt::Checked && !highlight);
    const bool usable = plain && rect.size() == QSize(usual, usual) && !customIcon.availableSizes().isEmpty();
    if (!usable) {
        if (widget)
            drawByStyle(painter, rect, styleState(mode) | styleState(state), widget);
        return;
    }

    const QIcon::State iconState = state == Qt::Unchecked ? QIcon::Off : QIcon::On;
    const QPixmap pixmap = clip.isEmpty() ? QPixmap() : customIcon.pixmap(rect.size(), mode, iconState);
    if (pixmap.isNull())
        customIcon.paint(painter, rect, Qt::AlignCenter, mode, iconState);
    else
        drawRevealed(painter, rect, pixmap, clip);
}

} // namespace KDrawHelper
