#pragma once

#include "platform/Export.h"

class QWidget;

// Makes Tab go through the widgets of the parent's layout in their visible order, right after the parent.
// Without this call, Tab reaches a widget that is created late only after all others in its window.
CORVANE_TEST_EXPORT void orderFocusAsLaidOut(QWidget* parent);

// Makes Tab go from `previous` to `widget` and its children. In contrast to QWidget::setTabOrder(),
// `previous` and `widget` needn't accept the focus themselves.
CORVANE_PART_EXPORT void moveFocusBehind(QWidget* previous, QWidget* widget);
