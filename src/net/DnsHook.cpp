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
        networkaddon::call("EnableDnshkDetour");
}

void corvane::removeDnsHook()
{
    if (isHookWanted)
        networkaddon::call("_krpt_RemoveDnsResolverHook");
}
