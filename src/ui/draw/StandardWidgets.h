#pragma once

#include <QStyle>

class NuvoStyle;

// The faces of Qt's own widgets, from the theme classes that are named after them ("QPushButton"). The
// platform's style draws what these leave alone: they answer false when the theme lacks the class.
namespace StandardWidgets {

bool drawPrimitive(QStyle::PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                   const QWidget* widget);
bool drawControl(const NuvoStyle* style, QStyle::ControlElement element, const QStyleOption* option,
                 QPainter* painter, const QWidget* widget);
bool drawComplexControl(const NuvoStyle* style, QStyle::ComplexControl control,
                        const QStyleOptionComplex* option, QPainter* painter, const QWidget* widget);

} // namespace StandardWidgets
