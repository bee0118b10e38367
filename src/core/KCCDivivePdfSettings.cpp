#include "core/KCCDivivePdfSettings.h"

KCCDivivePdfSettings::KCCDivivePdfSettings(bool flag)
    : KCCDiviveSettings(flag)
{
    beginGroup("pdf");
}
