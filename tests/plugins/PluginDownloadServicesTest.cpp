// What plug-ins ask before and after their downloads.

#include "platform/Settings.h"
#include "plugins/PluginKeeper.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace {

class Services
{
protected:
    Services()
    {
        support::writeProductFile(
            m_servers.productText() +
            "[Support]\nPluginFlowControl=true\nPluginDiffUpdate=true\nPluginDiffQuery=true\n");
        platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr\\kpdq")
            .setValue("packint", 1);
    }

    support::LocalServers m_servers;
};

class PluginDownloadServices : protected Services, public support::HostTest
{
protected:
    PluginDownloadServices() { m_keeper.setCurrent(&m_keeper); }

    KPlugin::State load(const QString& name, const QString& version, KPlugin::LoadMode mode)
    {
        Attribute record;
        record.name = name;
        record.version = version;
        record.type = "resource";
        record.host = "common";
        record.mode = "auto";
        record.flow_control = "true";
        record.url = m_servers.url("/plugins/" + name + '/' + version + ".7z");
        record.url_diff =
            m_servers.url("/plugins/" + name + "/$plugin_version$-from-$plugin_diffversion$.7z");
        KPlugin plugin(record, false);
        bool hasEnded = false;
        QObject::connect(&plugin, &KPlugin::loadSuccess, [&] { hasEnded = true; });
        QObject::connect(&plugin, &KPlugin::loadFailed, [&] { hasEnded = true; });
        const bool isLoading = plugin.load(KPlugin::Option_Default, mode) == KPlugin::Loading;
        EXPECT_TRUE(!isLoading || waitFor([&] { return hasEnded; }));
        return plugin.state();
    }
    QJsonObject lastBody(const QString& path) const
    {
        const std::vector<servers::Request> requests = m_servers.requests(path);
        return requests.empty() ? QJsonObject() : QJsonDocument::fromJson(requests.back().body).object();
    }

    support::PluginKeeper m_keeper;
};

TEST_F(PluginDownloadServices, TheServiceKeepsBackWhatNobodyWaitsFor)
{
    EXPECT_EQ(load("later", "1.0.0.1", KPlugin::Load_Auto), KPlugin::Invalid);
    EXPECT_EQ(load("later", "1.0.0.1", KPlugin::Load_Manual), KPlugin::Loaded);
    ASSERT_TRUE(waitFor([&] { return !m_servers.requests("/v2/report").empty(); }));
    EXPECT_EQ(lastBody("/v2/report")["status"], "success");
    EXPECT_EQ(lastBody("/v2/query")["did"], "00000000000000000000000000000001");
}

TEST_F(PluginDownloadServices, AServiceThatFailsKeepsOnlyAutomaticDownloadsBack)
{
    m_servers.spoil("/v2/query", servers::Fault::wrong({500, "no"}), 2);
    EXPECT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Auto), KPlugin::Invalid);
    EXPECT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Manual), KPlugin::Loaded);
}

TEST_F(PluginDownloadServices, TheServiceKnowsPatchesThatNoListNames)
{
    ASSERT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Manual), KPlugin::Loaded);
    ASSERT_EQ(load("chart", "1.0.0.2", KPlugin::Load_Manual), KPlugin::Loaded);
    EXPECT_EQ(m_servers.requests("/plugins/chart/1.0.0.2-from-1.0.0.1.7z").size(), 1u);
    EXPECT_TRUE(m_servers.requests("/plugins/chart/1.0.0.2.7z").empty());
}

TEST_F(PluginDownloadServices, FiveAutomaticQuestionsRunAtOnceAndThoseOfTheUserBesides)
{
    m_servers.spoil("/v2/query", servers::Fault::late(std::chrono::milliseconds(300)), 100);
    KPluginNetFlowController& controller = *KPluginNetFlowController::instance();
    int answered = 0;
    for (int i = 0; i < 7; ++i) {
        KPluginFlowRequestInfo info;
        info.name = QString::number(i);
        info.isManual = i == 6;
        KPluginQueryFlowRequest* const request = controller.queryFlow(info);
        QObject::connect(request, &KPluginQueryFlowRequest::completed, [&, request] {
            ++answered;
            request->deleteLater();
        });
    }
    EXPECT_TRUE(waitFor([&] { return answered == 7; }));
    // The last automatic one waited for its turn.
    EXPECT_EQ(lastBody("/v2/query")["res_name"], "5");
}

TEST_F(PluginDownloadServices, AnUnansweredQuestionEndsAtItsTimeOut)
{
    platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr")
        .setValue("FlowTimeout", 0);
    m_servers.spoil("/v2/query", servers::Fault::late(std::chrono::minutes(10)), 1);
    KPluginQueryFlowRequest* const request = KPluginNetFlowController::instance()->queryFlow({});
    bool isOver = false;
    QObject::connect(request, &KPluginQueryFlowRequest::completed, [&] { isOver = true; });
    ASSERT_TRUE(waitFor([&] { return isOver; }));
    EXPECT_EQ(request->resultState(), KPluginQueryFlowRequest::TimedOut);
    request->deleteLater();
}

} // namespace
