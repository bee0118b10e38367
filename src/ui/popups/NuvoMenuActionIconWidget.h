#pragma once

#include "ui/controls/NuvoIconWidget.h"

// An icon that keeps its place in a menu's item also while it isn't to be seen.
class CORVANE_EXPORT NuvoMenuActionIconWidget : public NuvoIconWidget
{
    Q_OBJECT

public:
    explicit NuvoMenuActionIconWidget(QWidget* parent = nullptr);
    ~NuvoMenuActionIconWidget() override;

    // It is seen while one of them is set.
    void setOn(bool on);
    void setForced(bool forced);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    bool m_isOn = false;
    bool m_isForced = false;
};
