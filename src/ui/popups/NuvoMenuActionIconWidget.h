#pragma once

#include "ui/controls/NuvoIconWidget.h"

// An icon in a menu item that keeps its place while it is hidden.
class CORVANE_EXPORT NuvoMenuActionIconWidget : public NuvoIconWidget
{
    Q_OBJECT

public:
    explicit NuvoMenuActionIconWidget(QWidget* parent = nullptr);
    ~NuvoMenuActionIconWidget() override;

    // Shows the icon if `on` is set. Otherwise, hides it, unless setForced() has been called with true.
    void setOn(bool on);
    void setForced(bool forced);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    bool m_isOn = false;
    bool m_isForced = false;
};
