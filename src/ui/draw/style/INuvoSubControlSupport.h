#pragma once

#include <QList>
#include <QMargins>
#include <QRect>

// A widget of several parts that can be pressed and can have the focus each for itself.
class INuvoSubControlSupport
{
public:
    virtual ~INuvoSubControlSupport() = default;

    virtual QList<int> subControls() const = 0;
    virtual QRect subControlRect(int subControl) const = 0;
    virtual QMargins subControlContentsMargins(int subControl) const = 0;
};
