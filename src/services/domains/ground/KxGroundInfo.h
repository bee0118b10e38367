#pragma once

#include "platform/Export.h"

#include <QString>

// An entry of the ground configuration, see KxConfigHelper.
struct CORVANE_EXPORT KxGroundInfo
{
    QString key;
    QString title;
    QString url;

    bool isValid() const { return !url.isEmpty(); }
};
