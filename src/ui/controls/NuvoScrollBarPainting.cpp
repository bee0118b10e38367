#include "ui/controls/NuvoScrollBarPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>
#include <QStyleOptionSlider>

#include <private/qscrollbar_p.h>

using namespace KDrawHelper;

namespace {

struct StateColors
{
    QColor normal, hover, down;
};

constexpr StateColors UsualHandle{QColor(219, 219, 219), QColor(204, 204, 204), QColor(204, 204, 204)};
constexpr StateColors UsualButton{QColor(0, 0, 0, 0), QColor(13, 13, 13, 15), QColor(13, 13, 13, 25)};

// Returns the colour of a part. Only the part under the mouse has the hover colour.
QColor partColor(const QString& themeClass, const QStyleOptionSlider& option, QStyle::SubControl part,
                 const QString& prefix, const StateColors& usual)
{
    QStyleOptionSlider own = option;
    if (option.activeSubControls != part)
        own.state &= ~(QStyle::State_MouseOver | QStyle::State_Sunken | QStyle::State_On);
    const QColor color = getColorFromTheme(
        themeClass, tryGetColorPropertyName(themeClass, "background", prefix, &own), QColor());
    if (color.isValid())
        return color;
    if (own.state & QStyle::State_Sunken)
        return usual.down;
    return own.state & QStyle::State_MouseOver ? usual.hover : usual.normal;
}

} // namespace

QColor NuvoScrollBar::sliderBackgroundColor(const QStyleOptionSlider* option) const
{
    return option ? partColor(themeClassName(), *option, QStyle::SC_ScrollBarSlider, "slider-", UsualHandle)
                  : QColor();
}

QColor NuvoScrollBar::buttonBackgroundColor(const QStyleOptionSlider* option, QStyle::SubControl button) const
{
    return option ? partColor(themeClassName(), *option, button, "button-", UsualButton) : QColor();
}

void NuvoScrollBar::paintEvent(QPaintEvent* event)
{
    if (krt::product::isClassicUI()) {
        QScrollBar::paintEvent(event);
        return;
    }
    QStyleOptionSlider option;
    initStyleOption(&option);
    option.subControls = QStyle::SC_All;
    option.subControls.setFlag(QStyle::SC_ScrollBarSubLine, d->subLineButtonVisible);
    option.subControls.setFlag(QStyle::SC_ScrollBarAddLine, d->addLineButtonVisible);
    const auto* const state = static_cast<const QScrollBarPrivate*>(QObjectPrivate::get(this));
    if (state->pressedControl != QStyle::SC_None) {
        option.activeSubControls = state->pressedControl;
        option.state.setFlag(QStyle::State_Sunken, !state->pointerOutsidePressedControl);
    } else {
        option.activeSubControls = state->hoverControl;
    }
    ensureScrollAreaPointer();
    QPainter painter(this);
    draw(&painter, &option);
}

void NuvoScrollBar::draw(QPainter* painter, const QStyleOptionSlider* option) const
{
    if (!painter || !option)
        return;
    drawBackground(painter, option);
    drawSlider(painter, option);
    drawButtons(painter, option);
}

void NuvoScrollBar::drawBackground(QPainter* painter, const QStyleOptionSlider* option) const
{
    if (!painter || !option || !autoFillBackground())
        return;
    const QString themeClass = themeClassName();
    const QString name = tryGetColorPropertyName(themeClass, "background", QString(), option);
    QColor color = Qt::white;
    if (d->scrollArea)
        color = getColorFromTheme(getObjectThemeClassName(d->scrollArea), name, color);
    painter->fillRect(option->rect, getColorFromTheme(themeClass, name, color));
}

void NuvoScrollBar::drawSlider(QPainter* painter, const QStyleOptionSlider* option) const
{
    if (!painter || !option || !(option->state & QStyle::State_Enabled) ||
        !(option->subControls & QStyle::SC_ScrollBarSlider))
        return;
    if (d->transparentAsNotNeeded && scrollableSize(option, 0) == along(room(*option).size()))
        return;
    const QRect handle = subControlRect(option, QStyle::SC_ScrollBarSlider);
    const int radius = qRound((isHorizontal() ? handle.height() : handle.width()) / 2.0);
    fillRoundedRect(painter, handle, radius, sliderBackgroundColor(option));
}

void NuvoScrollBar::drawButtons(QPainter* painter, const QStyleOptionSlider* option) const
{
    if (!painter || !option || !(option->state & QStyle::State_Enabled))
        return;
    const int radius = scaledHint(themeClassName(), "button-borderRadius", 4);
    const QIcon icon = loadIcon("scrollbar_subline_m_16"); // points up
    const bool isMirrored = isHorizontal() && option->direction == Qt::RightToLeft;
    for (const auto button : {QStyle::SC_ScrollBarSubLine, QStyle::SC_ScrollBarAddLine}) {
        const QRect rect = subControlRect(option, button);
        if (!(option->subControls & button) || !rect.isValid())
            continue;
        const bool isFirst = (button == QStyle::SC_ScrollBarSubLine) != isMirrored;
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing, radius >= 1);
        painter->setPen(Qt::NoPen);
        painter->setBrush(buttonBackgroundColor(option, button));
        painter->drawRoundedRect(rect, radius, radius);
        rotateAbout(painter, QRectF(rect).center(),
                    isHorizontal() ? (isFirst ? -90 : 90) : (isFirst ? 0 : 180));
        icon.paint(painter, rect);
        painter->restore();
    }
}
