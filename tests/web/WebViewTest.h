#pragma once

#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/RootPages.h"
#include "web/engine/JSCoreHost.h"

// Web views as a program has them, with the real engine and pages from the suite's servers.
class WebViewTest : public support::HostTest
{
protected:
    WebViewTest()
    {
        support::letRootShowPages();
        // Machines without a camera have one here.
        qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--use-fake-device-for-media-stream");
        window.resize(400, 300);
        window.show();
    }
    ~WebViewTest() override
    {
        while (!window.children().isEmpty())
            delete window.children().first();
        // What the engine puts off needs an event loop, which has ended here.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }

    // Serves a page and answers its address.
    QString page(const QString& path, const QByteArray& html)
    {
        local.on("GET", path, "", [=](const servers::Request&) {
            return servers::Answer{200, html, "text/html; charset=utf-8"};
        });
        return local.url(path, "http");
    }

    support::LocalServers local;
    QWidget window;
};
