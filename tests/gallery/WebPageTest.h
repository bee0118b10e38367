#pragma once

#include "Host.h"
#include "support/HostTest.h"
#include "support/RootPages.h"
#include "web/engine/JSCoreHost.h"

// A program in the gallery's skin that can show web pages with the real browser engine.
class WebPageTest : public support::HostTest
{
protected:
    WebPageTest()
    {
        support::letRootShowPages();
        setUpSkin(application, false);
    }
    ~WebPageTest() override
    {
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }
};
