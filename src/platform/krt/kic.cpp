/*
 * Looks features up in the product file's section "Support", reading their names as UTF-8.
 */
#include "platform/krt/kic.h"

#include "platform/krt/kcmc.h"

bool KIC::isFeatureSupported(const char* feature)
{
    return krt::kcmc::support(QString::fromUtf8(feature));
}
