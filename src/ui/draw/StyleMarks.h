#pragma once

class QColor;
class QPainter;
class QRect;

enum class StyleMark { Check, RightArrow, DownArrow };

void drawStyleMark(QPainter* painter, StyleMark mark, const QRect& rect, const QColor& color);
