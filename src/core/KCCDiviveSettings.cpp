#include "core/KCCDiviveSettings.h"

namespace {

constexpr char ProductGroup[] = "vekoffice";

}

KCCDiviveSettings::KCCDiviveSettings(bool flag)
    : KCCBaseSettings(flag)
{
    beginGroup(ProductGroup);
}

QString KCCDiviveSettings::_productName() const
{
    return ProductGroup;
}
