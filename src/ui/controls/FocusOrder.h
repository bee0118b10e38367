#pragma once

#include "platform/Export.h"

class QWidget;

// The Tab key goes through the widgets in the parent's layout as people see them, right after the parent. A
// widget that is made late would come last in its window else.
CORVANE_TEST_EXPORT void orderFocusAsLaidOut(QWidget* parent);
