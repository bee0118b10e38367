#pragma once

#include "platform/Export.h"

#include <QWidget>

// The base of the toolkit's own widgets.
class CORVANE_EXPORT NuvoWidgetBase : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
    ~NuvoWidgetBase() override;
};
