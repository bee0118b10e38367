#include "core/KCCDiviveVekSettings.h"

KCCDiviveVekSettings::KCCDiviveVekSettings(bool flag)
    : KCCDiviveSettings(flag)
{
    beginGroup("vek");
}
