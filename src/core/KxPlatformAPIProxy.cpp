#include "core/KxPlatformAPIProxy.h"

corvane::IKPlatformAPIProxy* getPlatformAPIProxy()
{
    static corvane::KxPlatformAPIProxy proxy;
    return &proxy;
}
