#pragma once

#include "core/KCCDiviveSettings.h"

// What all programs of the suite share of the configuration centre: keys under "vekoffice/common/".
class CORVANE_EXPORT KCCCommonSettings : public KCCDiviveSettings
{
public:
    explicit KCCCommonSettings(bool flag = false);
};
