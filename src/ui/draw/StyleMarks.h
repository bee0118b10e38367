#pragma once

class QColor;
class QPainter;
class QRect;

enum class StyleMark { Check, Dash, UpArrow, DownArrow, LeftArrow, RightArrow, Cross };

void drawStyleMark(QPainter* painter, StyleMark mark, const QRect& rect, const QColor& color);
