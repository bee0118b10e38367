#pragma once

#include "ui/controls/NuvoSlider.h"
#include "ui/draw/style/KStyleOptionLiteSlider.h"

#include <optional>

// Private members of NuvoSlider, shared by its source files.
class NuvoSlider::Private
{
public:
    explicit Private(NuvoSlider* slider)
        : slider(slider)
        , supports(*slider->getThemeSupports())
    {}

    template<typename Value>
    void changeAndUpdate(Value& setting, const Value& value)
    {
        if (setting == value)
            return;
        setting = value;
        slider->update();
    }

    // Returns the point that stands for the value. It is beside QRect::center() if the handle's size is even.
    QPoint handleMiddle() const;

    NuvoSlider* const slider;
    NuvoThemeSupports& supports;
    QStyle::SubControl hoverControl = QStyle::SC_None;
    QRect hoverRect;
    // The distance from the handle's middle to the point where the user holds it.
    QPoint pressOffset{-1, -1};
    std::optional<QPoint> pressPosition;
    std::optional<bool> savedAutoTabFocusFrame;
    QSize handleSize;
    int thickness = 0;
    std::optional<int> baseMinimum, baseMaximum;
    bool handleHovered = false;
    bool clickingLocatable = true;
    bool fullStretchStyle = false;
    bool focusBorderVisible = false;
    QSlider::TickPosition tickPosition = QSlider::NoTicks;
    int tickInterval = 0;
    double value = 0;
    bool settingValue = false;
};
