#pragma once

#include <QList>
#include <QMargins>
#include <QRect>

// A widget with several parts, each of which can be pressed and have the focus.
class INuvoSubControlSupport
{
public:
    virtual ~INuvoSubControlSupport() = default;

    virtual QList<int> subControls() const = 0;
    virtual QRect subControlRect(int subControl) const = 0;
    virtual QMargins subControlContentsMargins(int subControl) const = 0;
};
