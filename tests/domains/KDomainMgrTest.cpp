#include "services/domains/KDomainMgr.h"
#include "core/UsageEvents.h"
#include "net/KNetworkStateMaintainer.h"
#include "platform/krt/settings.h"
#include "services/domains/KEncryptionInfo.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QFile>

#include <future>

namespace {

using servers::Answer;
using servers::Fault;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

const QString BuiltInAccount = "https://account.halvane.example";

QString customConfig(const QString& host)
{
    return QString(R"({"version": "9", "services": [{"name": "account", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "https", "host": "%1"}}}]}], "applications": [{"isPrivate": true}]})")
        .arg(host);
}

class KDomainMgrTest : public support::GuiTest, corvane::IUsageEventReceiver
{
protected:
    KDomainMgrTest() { corvane::setUsageEventReceiver(this); }
    ~KDomainMgrTest() override { corvane::setUsageEventReceiver(nullptr); }

    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int) override
    {
        if (name == "corvane_kdomainmgr_error")
            errors.push_back(values["error_code"].toInt());
    }

    // Delivers the reports, which are posted.
    static void takeReports() { QCoreApplication::sendPostedEvents(qApp, QEvent::MetaCall); }

    // Creates the manager anew, as in a program that has just started.
    void start(const QString& localPath = {})
    {
        manager.reset();
        errors.clear();
        manager = std::make_unique<KDomainMgr>(localPath, QString(), nullptr);
    }

    QString account() const { return manager->getDomainUrl("account"); }
    KDomainOrigin origin(const QString& service = "account") const
    {
        for (const KDomainServiceState& state : manager->getServiceStates()) {
            if (state.name == service)
                return state.origin;
        }
        return {};
    }
    bool waitForAccount(const QString& url)
    {
        return waitFor([&] { return account() == url; }, 60000);
    }

    support::LocalServers local;
    std::vector<int> errors;
    std::unique_ptr<KDomainMgr> manager;
};

TEST_F(KDomainMgrTest, AddressesComeFromTheProgramThenTheServerThenItsCopy)
{
    support::writeProductFile(local.productText());
    const QString fromServer = local.url("/account");
    start();
    EXPECT_EQ(account(), BuiltInAccount);
    EXPECT_EQ(origin().kind, KDomainOrigin::BuiltIn);
    ASSERT_TRUE(waitForAccount(fromServer)) << "through the gateway";
    EXPECT_EQ(origin().kind, KDomainOrigin::Server);
    EXPECT_EQ(manager->getServiceName(BuiltInAccount), "account") << "also by an earlier address";
    EXPECT_EQ(manager->getDomainUrl("newsign"), "https://newsign.halvane.example") << "the server has none";

    local.setPlugged(false);
    start();
    EXPECT_EQ(account(), fromServer);
    EXPECT_EQ(origin().kind, KDomainOrigin::Cache);
    EXPECT_EQ(origin().place, manager->getOnlineConfigPath());
    takeReports();
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(KDomainMgrTest, KeepsTheLastValidConfiguration)
{
    support::writeProductFile("[Value/DomainCfgs]\nCfgUrl=\"" + local.url("/domains/config").toUtf8() +
                              "\"\n");
    const auto serve = [this](const QByteArray& json) {
        local.on("GET", "/domains/config", "", [json](const servers::Request&) { return Answer{200, json}; });
    };
    serve(customConfig("good.example").toUtf8());
    start();
    ASSERT_TRUE(waitForAccount("https://good.example"));

    const Fault faults[] = {
        Fault::missing(),
        Fault::wrong({500, "{}"}),
        Fault::wrong({200, "<html>"}),
        Fault::wrong({200, R"({"code": 7, "version": "10"})"}),
        Fault::cut(20),
        Fault::wrong({200, customConfig("endless.example").toUtf8().leftJustified(20000000)})};
    for (const Fault& fault : faults) {
        start();
        EXPECT_EQ(account(), "https://good.example");
        local.spoil("/domains/config", fault, 100);
        manager->updateDomain(true, false);
        EXPECT_TRUE(waitFor([this] { return !errors.empty(); }, 60000));
        EXPECT_EQ(account(), "https://good.example");
        local.heal();
    }

    // A forced update doesn't send another request soon afterwards, unless the copy is damaged.
    support::writeFile(manager->getOnlineConfigPath(), "garbled");
    serve(customConfig("new.example").toUtf8());
    start();
    EXPECT_EQ(account(), BuiltInAccount);
    EXPECT_TRUE(waitForAccount("https://new.example"));
}

TEST_F(KDomainMgrTest, CopyIsFetchedAgainOnlyWhenItIsOutdated)
{
    support::writeProductFile(local.productText() + "[Value/DomainCfgs]\nCheckMd5BeforeUpdate=true\n");
    const auto downloads = [this] { return local.requests("/domains/encryption").size(); };
    krt::KCommonSettings settings;
    settings.beginGroup("DomainMgr");
    start();
    ASSERT_TRUE(waitForAccount(local.url("/account")));
    const auto update = [&] {
        start();
        manager->updateDomain(false, false);
    };

    local.on("GET", "/domains/version", "", [](const servers::Request&) {
        return Answer::json({{"version", "3"}});
    });
    update();
    EXPECT_TRUE(waitFor([&] { return downloads() == 2; }, 60000)) << "the server has another version";
    ASSERT_TRUE(waitFor([this] { return origin().kind == KDomainOrigin::Server; }, 60000));

    settings.setValue("ConfigLastUpdate", 1);
    update();
    EXPECT_TRUE(waitFor([&] { return settings.value("ConfigLastUpdate").toLongLong() > 1; }, 60000));
    EXPECT_EQ(downloads(), 2u) << "expired, but the server still has the same";

    settings.setValue("ConfigLastUpdate", 1);
    settings.remove("ConfigLastMd5");
    update();
    EXPECT_TRUE(waitFor([&] { return downloads() == 3; }, 60000)) << "nobody knows whether it has the same";
}

TEST_F(KDomainMgrTest, IsUpToDateWithoutBeingAsked)
{
    const QString path = "/domains/config";
    support::writeProductFile("[Value/DomainCfgs]\nCfgUrl=\"" + local.url(path).toUtf8() + "\"\n");
    const auto serve = [&](const QByteArray& text) {
        local.on("GET", path, "", [text](const servers::Request&) { return Answer{200, text}; });
    };
    serve(customConfig("first.example").toUtf8());
    start();
    ASSERT_TRUE(waitForAccount("https://first.example"));

    // The copy has expired before the start, and a network's sign-in page responds at first.
    serve("<html>");
    krt::KCommonSettings settings;
    settings.beginGroup("DomainMgr");
    settings.setValue("ConfigLastUpdate", 1);
    const size_t asked = local.requests(path).size();
    start();
    EXPECT_EQ(account(), "https://first.example");
    ASSERT_TRUE(waitFor([&] { return local.requests(path).size() >= asked + 2; }, 60000));
    serve(customConfig("second.example").toUtf8());
    ASSERT_TRUE(waitForAccount("https://second.example"));

    // Another program has renewed the copy.
    serve(customConfig("third.example").toUtf8());
    KDomainMgr other({}, {}, nullptr);
    other.updateDomain(true, false);
    ASSERT_TRUE(waitFor([&] { return other.getDomainUrl("account") == "https://third.example"; }, 60000));
    manager->updateDomain(false, false);
    EXPECT_TRUE(waitForAccount("https://third.example"));
}

TEST_F(KDomainMgrTest, AsksAgainWhenTheNetworkReturnsAfterTheLastTry)
{
    support::writeProductFile(local.productText());
    local.setPlugged(false);
    start();
    const QString fromServer = local.url("/account");
    EXPECT_EQ(account(), BuiltInAccount);
    manager->updateDomain(false, false);
    // The request is tried four times.
    ASSERT_TRUE(waitFor([&] { return errors.size() >= 4; }));
    local.setPlugged(true);
    Q_EMIT KNetworkStateMaintainer::instance()->networkStateChange(true);
    EXPECT_TRUE(waitForAccount(fromServer));
}

TEST_F(KDomainMgrTest, ChoosesTheAddressByTheUsersZone)
{
    support::writeProductFile("[Support]\nDomainZoneFromLoginInfo=true\n");
    const auto servings = [](const QStringList& zoneGroups) {
        QStringList list;
        for (const QString& zoneGroup : zoneGroups)
            list << QString(R"({"zoneGroup": "%1", "addresses": {"ROOT": {"host": "%1.example"}}})")
                        .arg(zoneGroup);
        return list.join(',');
    };
    const QString path = QDir::tempPath() + "/zones";
    support::writeFile(
        path, QString(R"({"zoneGroups": [{"id": "EU", "zones": ["DE", "FR"]}, {"id": "US", "zones": ["US"]}],
        "services": [{"name": "zone", "routeBy": "reg_zone", "servings": [%1]},
                     {"name": "zoneOrPlace", "routeBy": "reg_zone > geo_ip", "servings": [%1]},
                     {"name": "noPlace", "routeBy": "reg_zone > geo_ip", "servings": [%2]},
                     {"name": "any", "servings": [%1]}, {"name": "none", "servings": [%2]}]})")
                  .arg(servings({"EU", "UNKNOWN", "DEFAULT"}), servings({"EU"}))
                  .toUtf8());

    struct Case
    {
        const char* zone;
        std::vector<std::string> urls;
        std::vector<int> errors;
    };
    for (const Case& expected :
         {Case{"", {"", "UNKNOWN.example", "", "DEFAULT.example", ""}, {6, 7}},
          Case{"de", {"EU.example", "EU.example", "EU.example", "DEFAULT.example", ""}, {7}},
          Case{"US", {"", "", "", "DEFAULT.example", ""}, {7}}}) {
        krt::KVEKCloudSettings settings;
        settings.beginGroup("logininfo");
        settings.setValue("uzone", expected.zone);
        start(path);
        manager->getAccountUrl();
        takeReports();
        errors.clear();
        std::vector<std::string> urls;
        for (const char* service : {"zone", "zoneOrPlace", "noPlace", "any", "none"})
            urls.push_back(manager->getDomainUrl(service).toStdString());
        EXPECT_EQ(urls, expected.urls) << expected.zone;
        takeReports();
        EXPECT_EQ(errors, expected.errors) << expected.zone;
    }
    EXPECT_EQ(manager->getZoneGroup("FR"), "EU");
}

TEST_F(KDomainMgrTest, AddressesOfEveryZoneAreKnownBeforeTheUserIs)
{
    support::writeProductFile("[Support]\nDomainZoneFromLoginInfo=true\n");
    QString path;
    start();
    ASSERT_TRUE(manager->setCustomDomain("x", R"({"zoneGroups": [{"id": "EU", "zones": ["DE"]}],
        "services": [{"name": "drive", "routeBy": "reg_zone > geo_ip", "servings": [
            {"zoneGroup": "EU", "addresses": {"ROOT": {"scheme": "https", "host": "eu.example", "encryption": true}}},
            {"zoneGroup": "UNKNOWN", "addresses": {"ROOT": {"scheme": "https", "host": "*.cloud.example"}}}]},
            {"name": "notes", "servings": [
            {"zoneGroup": "DEFAULT", "addresses": {"ROOT": {"scheme": "https", "host": "*.notes.example", "encryption": true}}}]}],
        "applications": [{"encryption": {"algorithm": "AES256"}}]})",
                                         path));
    EXPECT_FALSE(manager->getEncryption()->getEncryptionByHost(manager->getDomainUrl("drive")));
    krt::KVEKCloudSettings().setValue("logininfo/uzone", "DE");
    EXPECT_EQ(manager->getDomainUrl("drive"), "https://eu.example");
    EXPECT_TRUE(manager->getEncryption()->getEncryptionByHost("https://eu.example"));
    EXPECT_TRUE(manager->getEncryption()->getEncryptionByHost(manager->getDomainUrl("notes", "n1")));

    EXPECT_TRUE(manager->isServiceHost("https", "N1.cloud.example"));
    for (const char* stranger :
         {"cloud.example", ".cloud.example", "a.n1.cloud.example", "n1.cloud.example.org"})
        EXPECT_FALSE(manager->isServiceHost("https", stranger)) << stranger;
}

TEST_F(KDomainMgrTest, AServiceMayStandForAnotherOneWithMorePath)
{
    const auto service = [](const char* name, const char* path) {
        return QString(R"({"name": "%1", "servings": [{"zoneGroup": "DEFAULT", "addresses":
            {"ROOT": {"host": "h", "path": "%2"}}}]})")
            .arg(name, path);
    };
    const QString contents = QString(R"({"services": [%1, %2], "applications": [{"maps": [
        {"name": "list", "target": "slash", "path": "/list"}, {"name": "first", "target": "list", "path": "/1"},
        {"name": "bare", "target": "none", "path": "/list"}, {"name": "lost", "target": "nobody"}]}]})")
                                 .arg(service("slash", "/api/"), service("none", ""));
    QString path;
    start();
    ASSERT_TRUE(manager->setCustomDomain("x", contents, path));
    EXPECT_EQ(manager->getDomainUrl("list"), "h/api/list");
    EXPECT_EQ(manager->getDomainUrl("first"), "h/api/list/1");
    EXPECT_EQ(manager->getDomainUrl("bare"), "h/list");
    EXPECT_EQ(manager->getDomainUrl("lost"), "");
}

TEST_F(KDomainMgrTest, CustomConfigurationReplacesThatOfTheServers)
{
    support::writeProductFile(local.productText());
    start();
    ASSERT_TRUE(waitForAccount(local.url("/account")));

    QString path;
    EXPECT_FALSE(manager->setCustomDomain("https://own.example", "{\"code\": 500}", path));
    EXPECT_EQ(account(), local.url("/account")) << "back to what was there";
    ASSERT_TRUE(manager->setCustomDomain("https://own.example", customConfig("own.example"), path));
    EXPECT_EQ(account(), "https://own.example");
    EXPECT_EQ(manager->getDriveUrl(), "https://drive.halvane.example") << "nothing of the servers is left";
    EXPECT_TRUE(manager->isIntranet() && manager->isUseCustomDomain());

    manager->clearCustomDomain();
    EXPECT_EQ(account(), local.url("/account"));
    EXPECT_FALSE(manager->isIntranet() || manager->isUseCustomDomain());

    start();
    EXPECT_TRUE(manager->loadCustomDomainCache("https://own.example"));
    EXPECT_EQ(account(), "https://own.example");
    EXPECT_TRUE(manager->removeCustomDomainCache("https://own.example"));
    EXPECT_FALSE(QFile::exists(path));
    EXPECT_FALSE(manager->loadCustomDomainCache("https://own.example"));
}

TEST_F(KDomainMgrTest, NewerServersTellFirstHowToEncrypt)
{
    support::writeProductFile(local.productText().replace("CfgUrl", "CfgV7Url") +
                              "[Support]\nV7EncryptRequest=true\n"
                              "[Value/V7EncryptRequest]\ncompatibilityMode=true\n");
    KDomainMgr withOwnAddress(":/domain/domain_cn", local.url("/own/"), nullptr);
    EXPECT_EQ(withOwnAddress.getAccountUrl(), BuiltInAccount);
    start();
    QString key, iv, algorithm, parameters, api, body, host, path;
    EXPECT_FALSE(manager->getPrivateKeys(key, iv));
    ASSERT_TRUE(waitForAccount(local.url("/account")));
    EXPECT_TRUE(manager->isIntranetV7());
    EXPECT_EQ(manager->getConfigEncryptMode(), 1);
    EXPECT_EQ(local.requests("/domains/gateway/config").size(), 1u);
    EXPECT_TRUE(local.requests("/own/").empty()) << "what has an address of its own asks nobody";

    // The gateway also decrypts requests without a body, and replies to them.
    body = "untouched";
    ASSERT_TRUE(manager->encryptHttpData(local.url("").toUtf8(), "/gateway/router", "", "GET", "", algorithm,
                                         parameters, api, body, host, path));
    EXPECT_EQ(host, local.url("/gateway"));
    EXPECT_EQ(path, "/router");
    EXPECT_EQ(body, "untouched");
    EXPECT_EQ(parameters.toUtf8(), local.requests("/domains/").back().headers["encryption-parameters"]);
    ASSERT_TRUE(manager->getPrivateKeys(key, iv));
    EXPECT_EQ(key.size(), 32);
    EXPECT_EQ(iv.size(), 16);
}

TEST_F(KDomainMgrTest, MovesToAnotherNetworkWhenItsServerIsGone)
{
    const auto serve = [this](const QString& path, const QByteArray& json) {
        local.on("GET", path, "", [json](const servers::Request&) { return Answer{200, json}; });
    };
    support::writeProductFile("[Support]\nMutiNetSwitch=true\n[Value/DomainCfgInterval]\nvalue=1\n"
                              "[Value/DomainCfgs]\nCfgUrl=\"" +
                              local.url("/old").toUtf8() + "\"\nCfgV7Url=\"" + local.url("/new").toUtf8() +
                              "\"\n");
    serve("/old", customConfig("old.example").toUtf8());
    serve("/new", R"({"services": [{"name": "account", "serving": {"zone_group": "DEFAULT", "addresses":
        {"root": {"scheme": "https", "host": "new.example"}}}}]})");
    start();
    ASSERT_TRUE(waitForAccount("https://old.example"));
    EXPECT_TRUE(waitFor([this] { return manager->isDomainCfgLoad(); }));

    local.spoil("/old", Fault::wrong({500, "{}"}), 1000);
    start();
    EXPECT_EQ(account(), "https://old.example") << "from the copy";
    EXPECT_TRUE(manager->isIntranet());
    ASSERT_TRUE(waitFor([this] { return account() != "https://old.example"; }, 60000));
    EXPECT_EQ(account(), "https://new.example") << "never one of the program's own";
    EXPECT_TRUE(manager->isIntranetV7() && !manager->isIntranet());
    EXPECT_EQ(manager->getDriveUrl(), "") << "the new network replaces the old one";

    local.heal();
    local.spoil("/new", Fault::missing(), 1000);
    EXPECT_TRUE(waitForAccount("https://old.example")) << "found by the next check";
    EXPECT_FALSE(manager->isIntranetV7());
}

TEST_F(KDomainMgrTest, WorkerThreadsNeedntWaitForTheGuiThread)
{
    support::writeProductFile(local.productText());
    auto asked = std::async(std::launch::async, [this] {
        start();
        return account();
    });
    EXPECT_EQ(asked.get(), BuiltInAccount);
    EXPECT_EQ(manager->thread(), QCoreApplication::instance()->thread());
    EXPECT_TRUE(waitForAccount(local.url("/account"))) << "the GUI thread does the rest";
}

} // namespace
