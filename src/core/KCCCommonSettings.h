#pragma once

#include "core/KCCDiviveSettings.h"

// The settings that all programs of the suite share in the configuration centre. Their keys begin with
// "vekoffice/common/".
class CORVANE_EXPORT KCCCommonSettings : public KCCDiviveSettings
{
public:
    explicit KCCCommonSettings(bool flag = false);
};
