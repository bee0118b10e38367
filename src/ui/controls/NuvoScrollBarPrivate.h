#pragma once

#include "ui/controls/NuvoScrollBar.h"

#include <QAbstractScrollArea>
#include <QPointer>

// Private members of NuvoScrollBar, shared by its source files.
class NuvoScrollBar::Private
{
public:
    int spacing = -1;
    int thickness = -1;
    QMargins sliderMargins;
    bool spacingGiven = false;
    bool thicknessGiven = false;
    bool sliderMarginsGiven = false;
    bool addLineButtonVisible = true;
    bool subLineButtonVisible = true;
    bool transparentAsNotNeeded = false;
    QPointer<QAbstractScrollArea> scrollArea;
};
