#pragma once

#include <QString>

class QFont;
class QPainter;
class QRectF;

// Draws wrapped text like QPainter::drawText(), with lineSpacing between the lines.
void drawSpacedText(const QFont& font, const QRectF& rect, const double& lineSpacing, int flags,
                    const QString& text, QPainter* painter);
