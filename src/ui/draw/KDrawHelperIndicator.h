#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPainterPath>

class QPainter;
class QRect;
class QWidget;

namespace KDrawHelper {

// A check box's indicator: the given icon where the box has its usual size, else as the widget's style draws
// it. With a clip path, the mark shows inside the path only, as while it appears. A highlighted box that is
// checked has no icon of its own.
CORVANE_EXPORT void drawCheckBoxIcon(QPainter* painter, const QRect& rect, QIcon::Mode mode,
                                     Qt::CheckState state, const QWidget* widget, bool highlight = false,
                                     const QPainterPath& clip = {}, const QIcon& customIcon = {});

} // namespace KDrawHelper
