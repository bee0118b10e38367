#pragma once

#include "ui/icons/KIconEngine.h"

// An icon of a loader with its engine, which exists while any copy of the icon does.
struct KIconObj
{
    explicit KIconObj(KIconEngine* iconEngine)
        : icon(iconEngine)
        , engine(iconEngine)
    {}

    QIcon icon;
    KIconEngine* engine;
};
