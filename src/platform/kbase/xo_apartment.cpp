#include "platform/kbase/xo_apartment.h"

#include "platform/kbase/ThreadApartment.h"

#include <algorithm>
#include <atomic>
#include <stdexcept>

namespace {

std::atomic<xo_apartment*> userInterface{nullptr};
std::atomic<xo_apartment*> master{nullptr};
thread_local xo_apartment* ofThisThread = nullptr;

ThreadApartment& severalThreads()
{
    static ThreadApartment apartment("default_mta", std::max(2, int(std::thread::hardware_concurrency())));
    return apartment;
}

ThreadApartment& oneThread()
{
    static ThreadApartment apartment("background_sta", 1);
    return apartment;
}

[[noreturn]] void refuseFork()
{
    throw std::runtime_error("this apartment doesn't support fork");
}

} // namespace

xo_apartment* xo_apartment::fork()
{
    refuseFork();
}

xo_apartment* xo_apartment::forkNamed(const char*)
{
    refuseFork();
}

xo_apartment* xo_apartment::forkThreads(int)
{
    refuseFork();
}

void xo_apartment::__set_ui_sta(xo_apartment* apartment)
{
    userInterface = apartment;
}

void xo_apartment::__set_master_sta(xo_apartment* apartment)
{
    master = apartment;
}

void xo_apartment::__set_current_thread_apartment(xo_apartment* apartment)
{
    ofThisThread = apartment;
}

xo_apartment* xo_apartment::ui_sta()
{
    return userInterface;
}

xo_apartment* xo_apartment::master_sta()
{
    return master;
}

xo_apartment* xo_apartment::current_thread_apartment()
{
    return ofThisThread;
}

xo_apartment* xo_apartment::default_mta()
{
    return &severalThreads();
}

xo_apartment* xo_apartment::background_sta()
{
    return &oneThread();
}

void xo_apartment::__restart_background()
{
    severalThreads().restart();
    oneThread().restart();
}
