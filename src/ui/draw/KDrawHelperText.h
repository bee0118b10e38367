#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QFontMetrics;
class QFontMetricsF;
class QPainter;
class QStyleOption;

namespace KDrawHelper {

// Text in the theme's colour of that property for the option's state; a valid colour given here or in the
// record wins. Text that is too wide is elided; where it stays too wide, it fades out over fadeWidth pixels.
// lineSpacing counts for wrapped text.
CORVANE_EXPORT void drawText(QPainter* painter, const QRect& rect, const QString& text, int flags,
                             const QFont& font, const QString& themeClass,
                             const QStyleOption* option = nullptr,
                             Qt::TextElideMode elideMode = Qt::ElideRight,
                             const QString& colorProperty = "text", const KDrawTextColorArgs& colorArgs = {},
                             const QColor& color = QColor(), const double& lineSpacing = 0.0,
                             int fadeWidth = 0);

CORVANE_EXPORT void drawColorText(QPainter& painter, const QColor& color, const QRect& rect, int flags,
                                  const QString& text);

// The height that the design gives a line of text in this font.
CORVANE_EXPORT int getDesignTextLineHeight(const QFont& font);

// Text for a word-wrapping label of that width, elided at the end of its last line.
CORVANE_EXPORT QString elidedWrapText(const QFontMetricsF& metrics, const QString& text, int width,
                                      int maximumLines);

// Elides the text of a label or button that is wider than the width and puts the full text into its tool tip.
CORVANE_EXPORT void setElideContent(QWidget* widget, const QFontMetrics& metrics, int width,
                                    Qt::TextElideMode mode);

} // namespace KDrawHelper
