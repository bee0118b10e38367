#pragma once

#include "core/KCCDiviveSettings.h"

// The writer's settings in the configuration centre. Their keys begin with "vekoffice/vek/".
class CORVANE_EXPORT KCCDiviveVekSettings : public KCCDiviveSettings
{
public:
    explicit KCCDiviveVekSettings(bool flag = false);
};
