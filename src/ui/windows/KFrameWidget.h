#pragma once

#include "platform/Export.h"

#include <QWidget>

// The base of the parts of a window that draws its own frame.
class CORVANE_EXPORT KFrameWidget : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
};
