#include "platform/kbase/xo_apartment.h"

#include "platform/kbase/ThreadApartment.h"

#include <algorithm>
#include <atomic>
#include <stdexcept>

namespace {

std::atomic<xo_apartment*> userInterface{nullptr};
std::atomic<xo_apartment*> master{nullptr};
thread_local xo_apartment* ofThisThread = nullptr;

[[noreturn]] void refuse(const char* what)
{
    throw std::runtime_error(std::string("this apartment doesn't support ") + what);
}

} // namespace

bool xo_apartment::runUntil(const Predicate&)
{
    refuse("runUntil");
}

xo_apartment* xo_apartment::fork()
{
    refuse("fork");
}

xo_apartment* xo_apartment::forkNamed(const char*)
{
    refuse("fork");
}

xo_apartment* xo_apartment::forkThreads(int)
{
    refuse("fork");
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
    static ThreadApartment apartment("default_mta", std::max(2, int(std::thread::hardware_concurrency())));
    return &apartment;
}

xo_apartment* xo_apartment::background_sta()
{
    static ThreadApartment apartment("background_sta", 1);
    return &apartment;
}
