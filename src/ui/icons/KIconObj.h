#pragma once

#include "ui/icons/KIconEngine.h"

// An icon of a loader, together with its engine. The engine exists while any copy of the icon does.
struct KIconObj
{
    explicit KIconObj(KIconEngine* iconEngine)
        : icon(iconEngine)
        , engine(iconEngine)
    {}

    QIcon icon;
    KIconEngine* engine;
};
