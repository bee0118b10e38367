#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPainterPath>

class QPainter;
class QRect;
class QWidget;

namespace KDrawHelper {

// Draws the indicator of a check box: the skin's icon in the colours of the widget's area. If there is no
// icon, the widget's style draws the indicator. If `clip` is set, the mark is only drawn inside it, for an
// animation. customIcon replaces the skin's icon if the indicator has its usual size.
CORVANE_EXPORT void drawCheckBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode,
                                     Qt::CheckState state, const QWidget* widget, bool highlight = false,
                                     const QPainterPath& clip = {}, const QIcon& customIcon = {});
// Draws the indicator of a radio button, like drawCheckBoxIcon().
CORVANE_EXPORT void drawRadioBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode,
                                     QIcon::State state, const QWidget* widget, bool highlight = false,
                                     const QPainterPath& clip = {});

} // namespace KDrawHelper
