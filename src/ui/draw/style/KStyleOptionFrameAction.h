#pragma once

#include "ui/draw/style/KStyleOptionAction.h"

// A button in the frame of a window.
class CORVANE_EXPORT KStyleOptionFrameAction : public KStyleOptionAction
{
public:
    enum StyleOptionType { Type = 0x8000F03 };

    explicit KStyleOptionFrameAction(int version = Version)
        : KStyleOptionAction(version)
    {
        type = Type;
    }

    bool drawBackground = true;
};
