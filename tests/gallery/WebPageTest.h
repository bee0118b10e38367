#pragma once

#include "Host.h"
#include "support/HostTest.h"
#include "web/engine/JSCoreHost.h"

#include <unistd.h>

// A program in the gallery's skin that can show web pages, with the real engine.
class WebPageTest : public support::HostTest
{
protected:
    WebPageTest()
    {
        // The engine refuses root a process for pages otherwise.
        if (::geteuid() == 0)
            qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
        setUpSkin(application, false);
    }
    ~WebPageTest() override
    {
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }
};
