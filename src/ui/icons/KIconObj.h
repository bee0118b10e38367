#pragma once

#include "ui/icons/KIconEngine.h"

// A pooled icon with the engine behind it. The engine lives as long as any copy of the icon.
struct KIconObj
{
    explicit KIconObj(KIconEngine* iconEngine)
        : icon(iconEngine)
        , engine(iconEngine)
    {}

    QIcon icon;
    KIconEngine* engine;
};
