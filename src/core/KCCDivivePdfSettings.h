#pragma once

#include "core/KCCDiviveSettings.h"

// The PDF programs' settings in the configuration centre. Their keys begin with "vekoffice/pdf/".
class CORVANE_EXPORT KCCDivivePdfSettings : public KCCDiviveSettings
{
public:
    explicit KCCDivivePdfSettings(bool flag = false);
};
