#pragma once

#include "core/KCCDiviveSettings.h"

// What the writer keeps in the configuration centre: keys under "vekoffice/vek/".
class CORVANE_EXPORT KCCDiviveVekSettings : public KCCDiviveSettings
{
public:
    explicit KCCDiviveVekSettings(bool flag = false);
};
