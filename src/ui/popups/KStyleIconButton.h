#pragma once

#include "ui/controls/NuvoButton.h"

// A button with different icons for the normal, hovered and pressed states.
class CORVANE_EXPORT KStyleIconButton : public NuvoButton
{
public:
    explicit KStyleIconButton(QWidget* parent = nullptr);

    // Sets the icon for the normal state. It appears with the next mouse event.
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
