#pragma once

class QWidget;

// What a widget is to those who count how far the user interface uses themed controls.
enum class ControlKind {
    None = -1,       // a container, or the inside of a themed control
    Replaceable = 0, // a control of Qt that a themed one could replace
    Themed = 1,
};

ControlKind classifyControl(const QWidget* widget);
