#include "core/KCCCommonSettings.h"

KCCCommonSettings::KCCCommonSettings(bool flag)
    : KCCDiviveSettings(flag)
{
    beginGroup("common");
}
