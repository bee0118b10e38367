#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPainterPath>

class QPainter;
class QRect;
class QWidget;

namespace KDrawHelper {

// The indicator of a check box or radio button: the skin's icon in the colours of the widget's area, or what
// the widget's style draws where the skin has none. With a clip path the mark shows inside the path only, as
// while it appears. The custom icon stands for the check box's own, where that has its usual size.
CORVANE_EXPORT void drawCheckBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode,
                                     Qt::CheckState state, const QWidget* widget, bool highlight = false,
                                     const QPainterPath& clip = {}, const QIcon& customIcon = {});
CORVANE_EXPORT void drawRadioBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode,
                                     QIcon::State state, const QWidget* widget, bool highlight = false,
                                     const QPainterPath& clip = {});

} // namespace KDrawHelper
