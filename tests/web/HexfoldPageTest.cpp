#include "CoreTest.h"
#include "WebViewTest.h"

#include "services/remoteconfig/KTessel.h"
#include "support/ProductFile.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/WebBrowserCreation.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

namespace {

class FeatureServers
{
protected:
    FeatureServers()
    {
        serve("1");
        support::writeProductFile(features.productText());
    }
    void serve(const QByteArray& value)
    {
        features.on("GET", "/features", "", [=](const servers::Request&) {
            return servers::Answer{200, R"({"projects":{"60":{"modules":{"5":{"values":{"a":)" + value +
                                            R"(}}},"groups":{"6":{"modules":[5]}}}}})"};
        });
    }

    support::LocalServers features;
};

class Allowed : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IKJSApiAuthorizer>(this, identifier, object);
    }
    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo&) override { return true; }
    HRESULT OnCollectInfo(const QueryAuthInfo&, const KJSVariantList&, const KJSVariant&) override { return S_OK; }
};

class HexfoldPageTest : public FeatureServers, public WebViewTest
{
protected:
    HexfoldPageTest()
    {
        EXPECT_TRUE(waitFor([this] { return application.getTessel()->getData(5); }));
        application.GetJSCoreService()->RegisterAuthorizer({}, kbase::create<Allowed>().get());
        const QString url = page("/features", "<title>Features</title>");
        EXPECT_EQ(corvane::CreateWebBrowserWithJSApi({&window, window.rect(), "page"}, client.get(), url, {}, nullptr,
                                                     nullptr, KxWebViewJsApi_Core,
                                                     application.GetJsApiClient()->GetLocalHandler(),
                                                     corvane::getDefaultBrowsersGroup("features")),
                  S_OK);
        EXPECT_TRUE(waitFor([this] { return !client->loaded.isEmpty(); }));
    }

    QString run(const QString& script)
    {
        client->console.clear();
        client->browser->GetMainFrame()->ExecuteJavaScript(
            "try { console.log('=' + JSON.stringify(" + script + ")) } catch (e) { console.log('=' + e) }", {}, 0);
        EXPECT_TRUE(waitFor([this] { return !client->console.isEmpty(); }));
        return client->console.value(0).mid(1);
    }
    void change(const QByteArray& value)
    {
        serve(value);
        application.getTessel()->pushMessage({{"event", "features"}}, {});
    }

    const kbase::xo_comptr<kbase::KComObject<ListeningClient>> client = kbase::create<ListeningClient>();
};

TEST_F(HexfoldPageTest, PagesAskAndHearOfChanges)
{
    const QString answer = R"({"code":true,"errormsg":"","result":"%1"})";
    const std::pair<const char*, QString> calls[] = {
        {"getData({childid: 5})", answer.arg(R"({\"a\":1})")},
        {"getData({childid: 5, projectid: 119})", answer.arg("")},
        {"getData({childid: 0})", "Error: childId must > 0"},
        {"getData(5)", "Error: arg must a json object"},
        {"getMostApplicableDataUnderModuleGroup({projectID: 60, moduleGroupID: 6})", answer.arg(R"({\"a\":1})")},
        {"getMostApplicableDataUnderModuleGroup({moduleGroupID: 6})", "Error: the first param isn't projectID"},
        {"translateContext({placeholder: 'x', defaultText: 'y'})", answer.arg("y")},
        {"i18nFieldName({fieldName: 'title'})", answer.arg("i18n_title")},
        {"getHexfoldConfig({functionKey: 'x'})", R"({"code":true,"errormsg":"","result":{}})"},
    };
    for (const auto& [call, expected] : calls)
        EXPECT_EQ(run("Extention.Hexfold." + QString(call)).toStdString(), expected.toStdString()) << call;

    EXPECT_EQ(run("Extention.Hexfold.addWatch({childid: 5}, text => console.log('watch ' + text))"),
              answer.arg(R"({\"a\":1})"));
    run("Extention.Hexfold.subscribeMostApplicableDataUnderModuleGroup({projectID: 60, moduleGroupID: 6},"
        "text => console.log('group ' + text))");
    client->console.clear();
    change("2");
    ASSERT_TRUE(waitFor([this] { return client->console.size() == 2; }));
    EXPECT_EQ(client->console[0], "watch " + answer.arg(R"({\"a\":2})"));
    EXPECT_EQ(client->console[1], R"(group {"code":true,"error_msg":"","result":"{\"a\":2}"})");

    // Only the current page is notified, not the one before.
    client->browser->Reload();
    client->loaded.clear();
    ASSERT_TRUE(waitFor([this] { return !client->loaded.isEmpty(); }));
    run("Extention.Hexfold.addWatch({childid: 5}, text => console.log('new'))");
    client->console.clear();
    change("3");
    ASSERT_TRUE(waitFor([this] { return !client->console.isEmpty(); }));
    EXPECT_EQ(run("1"), "1");
    EXPECT_EQ(client->console, QStringList("=1"));
}

TEST_F(HexfoldPageTest, PagesHearEventsOfEachOther)
{
    run("Extention.Hexfold.addEventListener('greet', window.hear = (...all) => console.log(all.join()))");
    EXPECT_EQ(run("Extention.Hexfold.getAllEventInfo()"), R"({"greet":1})");
    run("Extention.Hexfold.dispatchEvent('greet')");
    client->console.clear();
    run("Extention.Hexfold.dispatchEvent('greet', false, 'a', 2)");
    ASSERT_TRUE(waitFor([this] { return client->console.contains("a,2"); }));
    run("Extention.Hexfold.removeEventListener('greet')");
    EXPECT_EQ(run("Extention.Hexfold.getAllEventInfo()"), "{}");
}

} // namespace
