#pragma once

#include "platform/Export.h"

#include <QWidget>

// The part of a KScrollWidget in which its content is visible.
class CORVANE_EXPORT KScrollFrame : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
};
