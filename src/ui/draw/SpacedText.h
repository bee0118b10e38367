#pragma once

#include <QString>

class QFont;
class QPainter;
class QRectF;

// Draws wrapped text as QPainter::drawText does, with lines that are the font's height and the spacing apart.
void drawSpacedText(const QFont& font, const QRectF& rect, const double& lineSpacing, int flags,
                    const QString& text, QPainter* painter);
