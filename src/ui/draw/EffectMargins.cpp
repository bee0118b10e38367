/*
 * Compares the widget's rectangle with its effect's bounding rectangle, side by side.
 */
#include "ui/draw/EffectMargins.h"

#include <QGraphicsEffect>
#include <QWidget>

std::optional<QMargins> effectMargins(const QWidget* widget)
{
    const QGraphicsEffect* effect = widget ? widget->graphicsEffect() : nullptr;
    if (!effect || !effect->isEnabled())
        return std::nullopt;
    const QRect rect = widget->rect();
    const QRect bounds = effect->boundingRect().toRect();
    // For a widget with columns 0 to 99 and an effect from -8 to 107, left and right are 8.
    return QMargins(qAbs(rect.left() - bounds.left()), qAbs(rect.top() - bounds.top()),
                    qAbs(bounds.right() - rect.right()), qAbs(bounds.bottom() - rect.bottom()));
}
