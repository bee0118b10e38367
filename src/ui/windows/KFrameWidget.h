#pragma once

#include "platform/Export.h"

#include <QWidget>

// What the parts of a window that draws its own frame have in common.
class CORVANE_EXPORT KFrameWidget : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
};
