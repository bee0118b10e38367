#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QFontMetrics;
class QFontMetricsF;
class QPainter;
class QStyleOption;

namespace KDrawHelper {

// Draws text in the theme's colour of colorProperty for the option's state, unless color or colorArgs has a
// valid colour. Elides text that is too wide, and fades it out over fadeWidth pixels if it is still too wide.
// lineSpacing applies to wrapped text.
CORVANE_EXPORT void drawText(QPainter* painter, const QRect& rect, const QString& text, int flags,
                             const QFont& font, const QString& themeClass,
                             const QStyleOption* option = nullptr,
                             Qt::TextElideMode elideMode = Qt::ElideRight,
                             const QString& colorProperty = "text", const KDrawTextColorArgs& colorArgs = {},
                             const QColor& color = QColor(), const double& lineSpacing = 0.0,
                             int fadeWidth = 0);

CORVANE_EXPORT void drawColorText(QPainter& painter, const QColor& color, const QRect& rect, int flags,
                                  const QString& text);

// Returns the line height that the design defines for the font.
CORVANE_EXPORT int getDesignTextLineHeight(const QFont& font);

// Returns the text for a label of the given width with word wrap. If the text has more than maximumLines
// lines, it is elided.
CORVANE_EXPORT QString elidedWrapText(const QFontMetricsF& metrics, const QString& text, int width,
                                      int maximumLines);

// Elides the text of a label or button if it is wider than `width`, and shows the full text in its tool tip.
CORVANE_EXPORT void setElideContent(QWidget* widget, const QFontMetrics& metrics, int width,
                                    Qt::TextElideMode mode);

} // namespace KDrawHelper
