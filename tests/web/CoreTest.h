#pragma once

#include "platform/kbase/KComObject.h"
#include "servers/Servers.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/RootPages.h"
#include "web/engine/host/IJSApiCefService.h"
#include "web/engine/host/IKJSApiAuthorizer.h"
#include "web/engine/host/IKJSVekAppService.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QLibrary>

// A program that leaves everything to the core.
class QuietHost : public IKJSVekAppService
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IKJSVekAppService>(this, identifier, object);
    }
    QString browserPipeName() override { return {}; }
    HRESULT reportEvent(const QString&, const QMap<QString, QString>&, int) override { return S_OK; }
    HRESULT postIpcEvent(const qint32*) override { return S_OK; }
    QStringList rendererSwitches() override { return {}; }
    IUnknown* extensionManager() override { return nullptr; }
    int launchBrowserProcess(const QString&) override { return -1; }
    qint32 rendererSwitchFlag() override { return 0; }
    HRESULT createLocalUrlHandlers(IJSApiResourceHandlerFactory**) override { return E_FAIL; }
    HRESULT createFileHandlers(const QString&, const QString&, IJSApiResourceHandlerFactory**) override
    {
        return E_FAIL;
    }
    HRESULT registerPageHostFiles(IJSApiCefBrowser*,
                                  const std::function<void(IJSApiResourceHandlerFactory*)>&) override
    {
        return S_OK;
    }
};

// Lets pages call everything.
class EverythingAllowed : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IKJSApiAuthorizer>(this, identifier, object);
    }
    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo&) override { return true; }
    HRESULT OnCollectInfo(const QueryAuthInfo&, const KJSVariantList&, const KJSVariant&) override
    {
        return S_OK;
    }
};

// Records what its browser reports.
class ListeningClient : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
    void OnAfterCreated(IJSApiCefBrowser* created) override { browser = created; }
    void OnBeforeClose(IJSApiCefBrowser*) override
    {
        browser = nullptr;
        isClosed = true;
    }
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int status) override
    {
        loaded << frame->GetURL() + ' ' + QString::number(status);
    }
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame*, int code, const QString&,
                     const QString& url) override
    {
        loaded << url + ' ' + QString::number(code);
    }
    void OnTitleChange(IJSApiCefBrowser*, const QString& newTitle) override { title = newTitle; }
    void OnConsoleMessage(IJSApiCefBrowser*, const QString& message, const QString&, int) override
    {
        console << message;
    }

    kbase::xo_comptr<IJSApiCefBrowser> browser;
    bool isClosed = false;
    QStringList loaded;
    QString title;
    QStringList console;
};

// Tests of the real engine with pages from the test servers.
class CoreTest : public support::GuiTest
{
protected:
    CoreTest()
    {
        support::letRootShowPages();
        const auto entry = reinterpret_cast<GetMAVJSCoreDelegateFunction>(
            QLibrary::resolve(MAVJSCORE, "GetMAVJSCoreDelegate"));
        core = entry ? entry(host.get()) : nullptr;
        if (!core)
            qFatal("The core doesn't load");
    }
    ~CoreTest() override { core->Uninitialize(); }

    // Returns null if the browser wasn't created.
    template<typename Client = ListeningClient>
    kbase::xo_comptr<kbase::KComObject<Client>>
    open(const QString& url, const JSApiBrowserSettings& settings = {},
         IJSApiCefRequestContext* context = nullptr,
         IJSApiCefMessageRouterBrowserSideHandler* queries = nullptr,
         IKJSLocalHandler* localHandler = nullptr, IJSApiBrowsersGroup* group = nullptr)
    {
        const auto client = kbase::create<Client>();
        window.resize(400, 300);
        const HRESULT result =
            core->GetJSApiCefService()->CreateBrowser({&window, window.rect(), "page"}, client.get(), url,
                                                      settings, context, queries, localHandler, group);
        window.show();
        EXPECT_EQ(result, S_OK);
        EXPECT_TRUE(waitFor([&] { return client->browser; }));
        return client;
    }
    // Runs the script in the client's page and returns its value, or what it throws.
    QString evaluate(ListeningClient& client, const QString& script)
    {
        client.console.clear();
        client.browser->GetMainFrame()->ExecuteJavaScript("(async () => { try { console.log('=' + await (" +
                                                              script +
                                                              ")) } catch (e) { console.log('=' + e) } })()",
                                                          {}, 0);
        EXPECT_TRUE(waitFor([&] { return !client.console.isEmpty(); }));
        return client.console.value(0).mid(1);
    }
    // Serves a page and returns its address.
    QString page(const QString& path, const QString& html)
    {
        local.on("GET", path, "", [=](const servers::Request&) {
            return servers::Answer{200, html.toUtf8(), "text/html; charset=utf-8"};
        });
        return local.url(path, "http");
    }

    support::LocalServers local;
    QWidget window;
    const kbase::xo_comptr<kbase::KComObject<QuietHost>> host = kbase::create<QuietHost>();
    IMAVJSCore* core = nullptr;
};
