#pragma once

#include "ui/controls/NuvoButton.h"

// A button with icons of its own for the mouse over it and for being pressed.
class CORVANE_EXPORT KStyleIconButton : public NuvoButton
{
public:
    explicit KStyleIconButton(QWidget* parent = nullptr);

    // They show with the next event of the mouse.
    void setNomalIcon(const QIcon& icon) { m_normal = icon; }
    void setHoverIcon(const QIcon& icon) { m_hover = icon; }
    void setPressIcon(const QIcon& icon) { m_pressed = icon; }

protected:
    bool event(QEvent* event) override;

private:
    QIcon m_normal;
    QIcon m_hover;
    QIcon m_pressed;
};
