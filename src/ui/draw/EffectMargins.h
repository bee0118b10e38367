#pragma once

#include <QMargins>

#include <optional>

class QWidget;

// Returns how far a widget's graphics effect, such as a shadow, extends beyond the widget. Returns nothing if
// no effect is enabled. Menus leave this space inside their window.
std::optional<QMargins> effectMargins(const QWidget* widget);
