// Tests of the requests that plug-ins send before and after their downloads.

#include "core/UsageEvents.h"
#include "platform/Settings.h"
#include "plugins/PluginKeeper.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "servers/PluginPackages.h"
#include "services/remoteconfig/KTessel.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>
#include <QThread>

#include <atomic>

namespace {

// A base class of its own, named before HostTest, so that it is constructed first and destroyed
// last. The product file is written before HostTest begins, and the servers live until it has
// ended.
class Services
{
protected:
    Services()
    {
        support::writeProductFile(
            m_servers.productText() +
            "[Support]\nPluginFlowControl=true\nPluginDiffUpdate=true\nPluginDiffQuery=true\n"
            "PluginSpecifyDynamicUrl=true\n");
        platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr\\kpdq")
            .setValue("packint", 1);
    }

    support::LocalServers m_servers;
};

class PluginDownloadServices : protected Services, public support::HostTest
{
protected:
    PluginDownloadServices() { m_keeper.setCurrent(&m_keeper); }

    Attribute recordOf(const QString& name, const QString& version, bool isDynamic = false) const
    {
        Attribute record;
        record.name = name;
        record.version = version;
        record.type = "resource";
        record.host = "common";
        record.mode = "auto";
        record.flow_control = "true";
        record.dynamic_url = isDynamic ? "True" : "";
        record.url = m_servers.url("/plugins/" + name + '/' + version + ".7z?of=a%20b");
        record.size = isDynamic ? "1" : ""; // the service returns another package
        record.url_diff =
            m_servers.url("/plugins/" + name + "/$plugin_version$-from-$plugin_diffversion$.7z");
        return record;
    }
    // Uses a new object each time, so what a load finds of earlier ones is what they left on the
    // disk. Both signals are connected before load(), and the wait applies only if loading goes
    // on, because load() can also finish at once.
    KPlugin::State load(const QString& name, const QString& version, KPlugin::LoadMode mode,
                        bool isDynamic = false, const char* location = "")
    {
        Attribute record = recordOf(name, version, isDynamic);
        record.location = location;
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

// The same plug-in is requested twice, and only the mode differs: the service's refusal stops the
// automatic load, while the manual one goes through. The report is awaited separately, as it may
// arrive after the load has ended.
TEST_F(PluginDownloadServices, TheServiceKeepsBackWhatNobodyWaitsFor)
{
    EXPECT_EQ(load("later", "1.0.0.1", KPlugin::Load_Auto), KPlugin::Invalid);
    EXPECT_EQ(load("later", "1.0.0.1", KPlugin::Load_Manual), KPlugin::Loaded);
    ASSERT_TRUE(waitFor([&] { return !m_servers.requests("/v2/report").empty(); }));
    EXPECT_EQ(lastBody("/v2/report")["status"], "success");
    EXPECT_EQ(lastBody("/v2/query")["did"], "00000000000000000000000000000001");
}

TEST_F(PluginDownloadServices, UpdatesAPluginIfItsAddressHasANewPackage)
{
    // The time-out is long, so that a load that ends quickly doesn't owe it to the time-out. That
    // matters for the silent service near the end.
    platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr")
        .setValue("FlowTimeout", 3600);
    struct Package
    {
        std::atomic<int> time{1};
        std::atomic<qint64> size{0};
    };
    // Shared, because the servers outlive this test.
    const auto named = std::make_shared<Package>();
    m_servers.on("POST", "/v2/query", "", [this, named](const servers::Request&) {
        return servers::Answer{200, R"({"pass":"1","info":{"file_size":)" + QByteArray::number(named->size) +
                                        R"(,"last_modify_time":)" + QByteArray::number(named->time) +
                                        R"(,"url":")" + m_servers.url("/plugins/chart/1.0.0.7.7z").toUtf8() +
                                        "\"}}"};
    });
    // Expects a successful load and returns the number of package requests so far, failed ones
    // included. The counts below therefore add up: a repeated number means that the load
    // downloaded nothing.
    const auto downloadsAfterLoad = [this] {
        EXPECT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Auto, true), KPlugin::Loaded);
        return m_servers.requests("/plugins/").size();
    };
    EXPECT_EQ(downloadsAfterLoad(), 1u);
    const QString folder = versionStoragePath("chart", "1.0.0.1", false);
    named->size = QFileInfo(folder + "/download.7z").size();
    EXPECT_EQ(downloadsAfterLoad(), 2u);
    EXPECT_EQ(downloadsAfterLoad(), 2u) << "it is the newest";
    // With Option_OnlyLocal, the plug-in loads its local copy immediately and downloads the new one for a
    // load at which nobody uses the old one.
    const auto isOf = [&](const char* time, const char* copy = "") {
        // The origin file ends with a blank and the time of the package, such as 2. With an empty
        // copy, the path is that of the folder in use.
        QFile origin(folder + '/' + copy + '/' + PluginOriginFileName);
        return origin.open(QFile::ReadOnly) && origin.readAll().endsWith(time);
    };
    ++named->time;
    {
        KPlugin plugin(recordOf("chart", "1.0.0.1", true), false);
        EXPECT_EQ(plugin.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
        EXPECT_TRUE(waitFor([&] { return isOf(" 2", NextCopyFolderName); }));
        // The plug-in object still uses the old copy. The new one is already waiting in its
        // folder, so a further load doesn't fetch it again, and the total stays at 3.
        EXPECT_EQ(downloadsAfterLoad(), 3u);
        EXPECT_TRUE(isOf(" 1"));
        // Time 1 is what the copy in use has, so the waiting one is outdated and gets deleted.
        // Going back to 2 therefore costs a fourth download.
        --named->time;
        EXPECT_EQ(downloadsAfterLoad(), 3u);
        EXPECT_TRUE(waitFor([&] { return !QFile::exists(folder + '/' + NextCopyFolderName); }));
        ++named->time;
        EXPECT_EQ(downloadsAfterLoad(), 4u);
    }
    // Now nobody uses the old copy, and the waiting one takes its place without a request.
    EXPECT_EQ(downloadsAfterLoad(), 4u);
    EXPECT_TRUE(isOf(" 2"));
    // If a package starts late, for example behind proxies that check files, the plug-in loads its local copy
    // and downloads the new one for a later load.
    ++named->time;
    m_servers.spoil("/plugins/", servers::Fault::late(std::chrono::seconds(6)), 2);
    {
        KPlugin plugin(recordOf("chart", "1.0.0.1", true), false);
        plugin.load(KPlugin::Option_Default, KPlugin::Load_Auto);
        EXPECT_TRUE(waitFor([&] { return isOf(" 3", NextCopyFolderName); }));
        EXPECT_EQ(plugin.state(), KPlugin::Loaded);
    }
    // The local copy stays, whatever fails.
    ++named->time;
    ++named->size;
    // The delayed load accounts for requests 5 and 6, and this one for 7. The size named is one
    // more than the package has, so the download is refused and the local copy stays.
    EXPECT_EQ(downloadsAfterLoad(), 7u) << "it isn't the package that was named";
    m_servers.spoil("/plugins/", servers::Fault::wrong({404}));
    EXPECT_EQ(downloadsAfterLoad(), 8u);
    // Signature and size fit, so that the unpacking is what fails.
    const QByteArray damaged = servers::PluginSigner().signedPackage("can't be unpacked");
    named->size = damaged.size();
    m_servers.spoil("/plugins/", servers::Fault::wrong({200, damaged}));
    EXPECT_EQ(downloadsAfterLoad(), 9u);
    m_servers.spoil("/v2/query", servers::Fault::wrong({500}));
    EXPECT_EQ(downloadsAfterLoad(), 9u);
    m_servers.spoil("/v2/query", servers::Fault::late(std::chrono::minutes(10)));
    EXPECT_EQ(downloadsAfterLoad(), 9u) << "nobody waits for a silent service";
    KPlugin abandoned(recordOf("chart", "1.0.0.1", true), false);
    const size_t queries = m_servers.requests("/v2/query").size();
    abandoned.load(KPlugin::Option_Default, KPlugin::Load_Auto);
    // Waiting for the query makes sure that loading is under way when it is abandoned. Unlike the
    // failures above, giving up ends with Invalid, although a local copy exists.
    EXPECT_TRUE(waitFor([&] { return m_servers.requests("/v2/query").size() > queries; }));
    abandoned.abandon();
    EXPECT_TRUE(waitFor([&] { return abandoned.state() != KPlugin::Loading; }));
    EXPECT_EQ(abandoned.state(), KPlugin::Invalid);
}

TEST_F(PluginDownloadServices, TheListsAddressCountsWhereTheServiceNamesNone)
{
    m_servers.on("POST", "/v2/query", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"pass":"1","info":{}})"};
    });
    // The first load takes the address of the record. The second one finds the copy and downloads
    // nothing, so the total stays at 1.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Auto, true), KPlugin::Loaded);
        EXPECT_EQ(m_servers.requests("/plugins/").size(), 1u);
    }
}

// Records the usage reports of downloads.
class Receiver : public corvane::IUsageEventReceiver
{
public:
    Receiver() { corvane::setUsageEventReceiver(this); }
    ~Receiver() override { corvane::setUsageEventReceiver(nullptr); }
    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int oneIn) override
    {
        const std::lock_guard lock(m_mutex);
        // Drops the first three parts of the name between underscores, so a_b_c_download becomes
        // download. If the two values together give 1 and oneIn is 100, the line is "download 1
        // 1/100".
        events << name.section('_', 3) + ' ' + values["succeed"] + values["allowdownload"] + " 1/" +
                      QString::number(oneIn);
    }
    QStringList events;

private:
    std::mutex m_mutex;
};

TEST_F(PluginDownloadServices, TheRemoteConfigurationSetsTheReportRate)
{
    m_servers.on("GET", "/features", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"projects":{"60":{"groups":{"5236":{"modules":[1]}},
            "modules":{"1":{"values":{"probability":"100"}}}}}})"};
    });
    // The configuration must have arrived before the load, or the reports would be sent without
    // it. Its probability of 100 then shows as oneIn 100.
    ASSERT_TRUE(waitFor([this] { return application.getTessel()->getData(5236); }));
    Receiver receiver;
    EXPECT_EQ(load("chart", "1.0.0.1", KPlugin::Load_Manual), KPlugin::Loaded);
    EXPECT_EQ(receiver.events.filter("load "), QStringList("download 1 1/100"));
    EXPECT_EQ(receiver.events.filter("flowcontrol"), QStringList("flowcontrol 1 1/100"));
}

TEST_F(PluginDownloadServices, AFailedServiceBlocksOnlyAutomaticDownloads)
{
    // Two failures, one for each load. Without a good answer, the automatic load gives up, and the
    // manual one downloads all the same.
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

    // A package that is loaded into memory is never created from a patch.
    ASSERT_EQ(load("chart", "1.0.0.3", KPlugin::Load_Manual, false, "online"), KPlugin::Loaded);
    EXPECT_EQ(m_servers.requests("/plugins/chart/1.0.0.3.7z").size(), 1u);
}

TEST_F(PluginDownloadServices, LimitsAutomaticRequestsToFiveAtATime)
{
    // The first responses wait until all requests that are sent together have arrived.
    const auto arrived = std::make_shared<std::atomic<int>>(0);
    m_servers.on("POST", "/v2/query", "", [arrived](const servers::Request&) {
        ++*arrived;
        // Holds the answers back until six requests are there: five automatic ones and the manual
        // one, which the limit doesn't cover. After 120000 pauses of a millisecond, about two
        // minutes, it answers anyway, so the wait has an end.
        for (int i = 0; i < 120000 && *arrived < 6; ++i)
            QThread::msleep(1);
        return servers::Answer{200, R"({"pass":"1","info":{}})"};
    });
    KPluginNetFlowController& controller = *KPluginNetFlowController::instance();
    int answered = 0;
    for (int i = 0; i < 7; ++i) {
        KPluginFlowRequestInfo info;
        info.name = QString::number(i);
        info.isManual = i == 6;
        KPluginQueryFlowRequest* const request = controller.queryFlow(info);
        // The pointer is captured by value, because the loop's variable is gone when the signal
        // comes. The receiver deletes the request, and does so later, since the request is still
        // emitting.
        QObject::connect(request, &KPluginQueryFlowRequest::completed, [&, request] {
            ++answered;
            request->deleteLater();
        });
    }
    EXPECT_TRUE(waitFor([&] { return answered == 7; }));
    // The last automatic request waited until another one had ended.
    EXPECT_EQ(lastBody("/v2/query")["res_name"], "5");
}

TEST_F(PluginDownloadServices, AnUnansweredQuestionEndsAtItsTimeOut)
{
    // With 0, the question ends long before the server's ten minutes are over, and its state must
    // tell this from an answer.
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
