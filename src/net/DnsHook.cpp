#include "net/DnsHook.h"

#include "net/NetworkAddOn.h"

#include <atomic>

namespace {

std::atomic<bool> isHookWanted{false};

}

void _kdnshk_EnableDnsHook()
{
    isHookWanted = true;
}

void _kdnshk_EnableDetour()
{
    if (isHookWanted && networkaddon::load())
        networkaddon::call<decltype(EnableDnshkDetour)>("EnableDnshkDetour");
}

void corvane::removeDnsHook()
{
    if (isHookWanted)
        networkaddon::call<decltype(_krpt_RemoveDnsResolverHook)>("_krpt_RemoveDnsResolverHook");
}
