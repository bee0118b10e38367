#pragma once

#include <QMargins>

#include <optional>

class QWidget;

// How far a widget's graphics effect, as a shadow, reaches past the widget; nothing without an enabled
// effect. Menus leave that room inside their window.
std::optional<QMargins> effectMargins(const QWidget* widget);
