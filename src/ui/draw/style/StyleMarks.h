/*
 * Declares the line marks and the function that paints them.
 */
#pragma once

class QColor;
class QPainter;
class QRect;

/* The values are indexes into the shapes of drawStyleMark(), so both orders must match. */
enum class StyleMark { Check, Dash, UpArrow, DownArrow, LeftArrow, RightArrow, Cross, Plus };

void drawStyleMark(QPainter* painter, StyleMark mark, const QRect& rect, const QColor& color);
