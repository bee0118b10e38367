#pragma once

#include "platform/Export.h"

#include <QWidget>

// Shows as much of a strip's content as it has room for.
class CORVANE_EXPORT KScrollFrame : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
};
