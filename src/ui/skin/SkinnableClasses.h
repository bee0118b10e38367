#pragma once

class QWidget;

// The type of a widget in the statistics about themed controls.
enum class ControlKind {
    None = -1,       // a container, or the inside of a themed control
    Replaceable = 0, // a control of Qt that a themed one could replace
    Themed = 1,
};

ControlKind classifyControl(const QWidget* widget);
