#pragma once

#include "ui/controls/NuvoButton.h"

#include <QEvent>

// A button whose icon is mirrored in layouts from right to left, because it points in a direction.
class DirectedButton : public NuvoButton
{
public:
    explicit DirectedButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
        : NuvoButton(parent, sizeType)
    {
        follow();
    }

protected:
    void changeEvent(QEvent* event) override
    {
        if (event->type() == QEvent::LayoutDirectionChange)
            follow();
        NuvoButton::changeEvent(event);
    }

private:
    void follow()
    {
        constexpr int leftToRight = 1;
        setFlip(isRightToLeft() ? leftToRight : 0);
    }
};
