#pragma once

#include "core/KCCDiviveSettings.h"

// What the PDF programs keep in the configuration centre: keys under "vekoffice/pdf/".
class CORVANE_EXPORT KCCDivivePdfSettings : public KCCDiviveSettings
{
public:
    explicit KCCDivivePdfSettings(bool flag = false);
};
