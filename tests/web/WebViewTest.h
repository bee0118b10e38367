#pragma once

#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/RootPages.h"
#include "web/engine/JSCoreHost.h"

// Tests of a program's web views with the real engine and pages from the test servers.
class WebViewTest : public support::HostTest
{
protected:
    WebViewTest()
    {
        support::letRootShowPages();
        // Provides a camera on machines without one.
        qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--use-fake-device-for-media-stream");
        window.resize(400, 300);
        window.show();
    }
    ~WebViewTest() override
    {
        while (!window.children().isEmpty())
            delete window.children().first();
        // No event loop follows that would delete what the engine deletes later.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }

    // Serves a page and returns its address.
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
