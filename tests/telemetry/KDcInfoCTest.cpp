// Tests for what the library's collector sends to the servers, and what it must not send.

#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/KAppLifeInfoHelper.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KFirebaseMgr.h"
#include "services/telemetry/KPostGeneralEvent.h"

#include "core/KCoreApplication.h"
#include "core/UsageEvents.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/domains/KDomainMgr.h"
#include "support/EventLoopTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QThread>
#include <QTimer>

#include <optional>
#include <thread>

namespace {

constexpr char Nobody[] = "00000000000000000000000000000001";

class KDcInfoCTest : public support::EventLoopTest
{
protected:
    void startProgram(const QByteArray& product = {})
    {
        support::writeProductFile(m_servers.productText() + product);
        m_program.emplace(m_argumentCount, m_arguments, "tests", "Divive", "6.0.0");
        m_program->getDomainMgr()->updateDomain(true, false);
    }

    KCoreApplication& program() { return *m_program; }
    KDcInfoC& bridge() { return *m_program->getDcInfo(); }
    void endProgram() { m_program.reset(); }

    // Returns the events that the server has received, in their order, each with its report.
    QList<QJsonObject> received() const
    {
        QList<QJsonObject> events;
        for (const servers::Request& request : m_servers.requests("/dwCollectServer")) {
            const QJsonObject report = QJsonDocument::fromJson(request.body).object();
            for (const QJsonValue& value : report["events"].toArray()) {
                QJsonObject event = value.toObject();
                event["headers"] = report["headers"];
                event["identity"] = report["identity"];
                events << event;
            }
        }
        return events;
    }
    QJsonObject receivedEvent(const QString& name)
    {
        QJsonObject found;
        waitFor([&] {
            for (const QJsonObject& event : received()) {
                if (event["name"] == name)
                    found = event;
            }
            return !found.isEmpty();
        });
        return found;
    }

    support::LocalServers m_servers;

private:
    int m_argumentCount = 1;
    char m_name[6] = "tests";
    char* m_arguments[2] = {m_name, nullptr};
    std::optional<KCoreApplication> m_program;
};

TEST_F(KDcInfoCTest, EventsOfAllThreadsReachTheServerWithTheirValues)
{
    startProgram("[Support]\nisNeedAcceptPrivacy=false\n");

    std::thread other([] { corvane::postUsageEvent("from_below", {{"key", "v\u00e4lue"}}); });
    other.join();
    {
        KPostGeneralEvent event("from_scope");
        event.insert("a", "1");
        event.insert("a", "2");
        event.insert("", "lost");
    }
    bridge().postCountEvent("counted", 1, 2, 3);

    EXPECT_EQ(receivedEvent("from_below")["values"], (QJsonObject{{"key", "v\u00e4lue"}}));
    EXPECT_EQ(receivedEvent("from_scope")["values"], (QJsonObject{{"a", "2"}}));
    EXPECT_EQ(receivedEvent("counted")["c"], 3);
    EXPECT_EQ(receivedEvent("counted")["headers"].toObject()["_gid"], KDcInfoCDetail::getGuid());
}

TEST_F(KDcInfoCTest, NothingTellsWhoTheUserIsUntilTheUserHasAgreed)
{
    platform::Settings(QSettings::UserScope, "halvane", "kvekonlinesetup").setValue("infoGuid", "setup-4711");
    startProgram("[Support]\nisNeedAcceptPrivacy=true\n[Value/CommercialCategory]\nisQeVersion=true\n");
    krt::KVEKCloudSettings().setValue("userinfo/userid", "user-4711");

    bridge().postGeneralEvent("before", KDcInfoC::Values());
    const QJsonObject before = receivedEvent("before");
    for (const char* name : {"_hdid", "_hdid3", "_did", "_gid"})
        EXPECT_EQ(before["headers"].toObject()[name], Nobody) << name;
    EXPECT_EQ(before["identity"].toObject()["guid"], "");
    KAppLifeInfoHelper::sendStart("vek");
    EXPECT_EQ(receivedEvent("app_start")["values"].toObject()["onlinesetup_guid"], Nobody);

    krt::KCommonSettings().setValue("isProtocolAccpeted", true);
    ASSERT_TRUE(waitFor([] { return KDcInfoCDetail::isAuthPrivacyAccepted(); }));
    const int firstAfter = int(m_servers.requests().size());
    // Repeated, because the add-on is notified a moment later.
    EXPECT_TRUE(waitFor([&] {
        bridge().postGeneralEvent("after", KDcInfoC::Values());
        return receivedEvent("after")["identity"].toObject()["user"] == "user-4711";
    }));
    EXPECT_EQ(receivedEvent("after")["headers"].toObject()["_gid"], KDcInfoCDetail::getGuid());

    krt::KCommonSettings().setValue("isProtocolAccpeted", false);
    EXPECT_TRUE(waitFor([&] {
        bridge().postGeneralEvent("withdrawn", KDcInfoC::Values());
        return receivedEvent("withdrawn")["identity"].toObject()["user"] == "";
    }));
    EXPECT_EQ(receivedEvent("withdrawn")["identity"].toObject()["guid"], "");
    EXPECT_EQ(receivedEvent("withdrawn")["headers"].toObject()["_gid"], Nobody);

    krt::KCommonSettings().setValue("isProtocolAccpeted", true);
    EXPECT_TRUE(waitFor([&] {
        bridge().postGeneralEvent("agreed_again", KDcInfoC::Values());
        return receivedEvent("agreed_again")["identity"].toObject()["user"] == "user-4711";
    }));
    EXPECT_EQ(receivedEvent("agreed_again")["headers"].toObject()["_gid"], KDcInfoCDetail::getGuid());

    // No earlier request of any kind contains personal data.
    const std::vector<servers::Request> requests = m_servers.requests();
    for (int i = 0; i < firstAfter; ++i) {
        QByteArray text = requests[size_t(i)].path.toUtf8() + requests[size_t(i)].query.toString().toUtf8() +
                          requests[size_t(i)].body;
        for (const QByteArray& header : requests[size_t(i)].headers)
            text += header;
        for (const QString& secret :
             {KDcInfoCDetail::getGuid(), KDcInfoCDetail::getHdid(), KDcInfoCDetail::getHdid3(),
              KDcInfoCDetail::getUuid(), QString("user-4711"), QString("setup-4711")}) {
            EXPECT_FALSE(!secret.isEmpty() && text.contains(secret.toUtf8()))
                << qPrintable(secret) << " in " << text.constData();
        }
    }
}

TEST_F(KDcInfoCTest, EventsBelongToWhoWasSignedInWhenTheyHappened)
{
    startProgram("[Support]\nisNeedAcceptPrivacy=false\n");
    QCoreApplication::processEvents(); // follows the account from now on
    QStringList ids;
    for (const char* const name : {"Ann", "Bea"}) {
        ASSERT_EQ(support::signIn(name), "");
        ids << corvane::currentAccount()->userId();
        bridge().postGeneralEvent(QString("of_") + name, KDcInfoC::Values());
    }
    EXPECT_EQ(receivedEvent("of_Ann")["identity"].toObject()["user"], ids[0]);
    EXPECT_EQ(receivedEvent("of_Bea")["identity"].toObject()["user"], ids[1]);
}

TEST_F(KDcInfoCTest, KeepsEventsWhileTheServerIsUnavailable)
{
    m_servers.setPlugged(false);
    const QString large(11 << 20, 'a');
    for (const auto& [name, text] : {std::pair("oldest", large), {"older", large}, {"late", QString()}}) {
        startProgram();
        bridge().postGeneralEvent(name, KDcInfoC::Values{{"text", text}});
        endProgram();
    }
    EXPECT_TRUE(received().isEmpty());

    m_servers.setPlugged(true);
    startProgram();
    bridge().postGeneralEvent("next", KDcInfoC::Values());
    EXPECT_FALSE(receivedEvent("next").isEmpty());
    EXPECT_FALSE(receivedEvent("late").isEmpty());
    EXPECT_FALSE(receivedEvent("older").isEmpty());
    for (const QJsonObject& event : received())
        EXPECT_NE(event["name"], "oldest") << "the folder is full";
}

TEST_F(KDcInfoCTest, EventsAreSentAgainWhenTheNetworkAskedForASignIn)
{
    startProgram();
    m_servers.spoil("/dwCollectServer", servers::Fault::wrong({302, "Who are you?"}));
    bridge().postGeneralEvent("first", KDcInfoC::Values());
    ASSERT_FALSE(receivedEvent("first").isEmpty());
    endProgram();
    startProgram();
    EXPECT_TRUE(waitFor([&] {
        const QList<QJsonObject> events = received();
        return std::count_if(events.begin(), events.end(),
                             [](const QJsonObject& event) { return event["name"] == "first"; }) == 2;
    }));
}

TEST_F(KDcInfoCTest, WhatTheUserHasSwitchedOffStaysHere)
{
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "1");
    startProgram();
    bool hasServers = false;
    QObject::connect(program().getDomainMgr(), &KDomainMgr::configUpdated, &bridge(),
                     [&] { hasServers = true; });
    ASSERT_TRUE(waitFor([&] {
        return hasServers && program().getDomainMgr()->getDomainUrl("dwParametersServer") ==
                                 m_servers.url("/dwParametersServer");
    }));
    bridge().postGeneralEvent("held_back", KDcInfoC::Values());
    EXPECT_FALSE(bridge().isPolished());
    // Loading the add-on must not start it, or it would request its parameters on its own thread. Loaded on
    // another thread, because on the GUI thread it would be stopped immediately.
    std::thread([this] { bridge().ensurePolished(); }).join();
    EXPECT_TRUE(bridge().isPolished());
    QThread::msleep(500);
    EXPECT_TRUE(m_servers.requests("/dwParametersServer").empty());

    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "0");
    // Repeated, because the add-on is notified a moment later.
    EXPECT_TRUE(waitFor([&] {
        bridge().postGeneralEvent("wanted", KDcInfoC::Values());
        return !received().isEmpty();
    }));
    for (const QJsonObject& event : received())
        EXPECT_NE(event["name"], "held_back");

    // Events that wait for the server aren't sent, either.
    m_servers.setPlugged(false);
    bridge().postGeneralEvent("waiting", KDcInfoC::Values());
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "1");
    QTimer later;
    later.setSingleShot(true);
    later.start(1500);
    m_servers.setPlugged(true);
    ASSERT_TRUE(waitFor([&] { return !later.isActive(); }));
    for (const QJsonObject& event : received())
        EXPECT_NE(event["name"], "waiting");
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "0");
    EXPECT_FALSE(receivedEvent("waiting").isEmpty());
}

TEST_F(KDcInfoCTest, TheUserCantLiftAnAdministratorsBan)
{
    krt::KCommonSettings(QSettings::SystemScope).setValue("disableGlobalInfoCollect", "1");
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "0");
    EXPECT_TRUE(krt::product::isDisableGlobalInfocollect());
}

// A program that reports an event while it is asked who reports.
class ReportingProgram : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;
    QString getDcAppId() const override
    {
        corvane::postUsageEvent("asked");
        return "7";
    }
};

TEST_F(KDcInfoCTest, TheCollectionMayBeginWhileTheProgramRuns)
{
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "1");
    support::writeProductFile(m_servers.productText());
    int count = 1;
    char name[] = "tests";
    char* arguments[] = {name, nullptr};
    ReportingProgram program(count, arguments, "tests", "Divive", "6.0.0");
    program.getDomainMgr()->updateDomain(true, false);
    program.getDcInfo()->ensurePolished();
    krt::KCommonSettings().setValue("disableGlobalInfoCollect", "0");
    EXPECT_TRUE(waitFor([&] {
        corvane::postUsageEvent("wanted");
        return !received().isEmpty();
    }));
}

TEST_F(KDcInfoCTest, WithoutTheCapabilityNothingIsLoaded)
{
    startProgram("[Support]\nGlobalInfoCollect=false\n");
    bridge().postGeneralEvent("nothing", KDcInfoC::Values());
    EXPECT_FALSE(bridge().checkABTestTagExist("small-suite"));
    EXPECT_TRUE(bridge().isPolished());
    EXPECT_FALSE(bridge().checkLoadLibState());
}

// Any program can write the settings.
TEST_F(KDcInfoCTest, LoadsOnlyTheMakersLibraryWhateverTheSettingsSay)
{
    krt::KCommonSettings settings;
    settings.setValue("kdcinfoc/sdkpath/path", "/tmp/libvizozo.so");
    settings.setValue("kdcinfoc/sdkpath/version", "6.0.0");
    startProgram();
    bridge().ensurePolished();
    EXPECT_TRUE(bridge().checkLoadLibState());
    EXPECT_NE(settings.value("kdcinfoc/sdkpath/path").toString(), "/tmp/libvizozo.so");
}

TEST_F(KDcInfoCTest, ProgramsReadValuesThatTheServerHolds)
{
    startProgram();
    KFirebaseMgr* const values = KFirebaseMgr::instance();
    bool isFetched = false;
    QObject::connect(values, &KFirebaseMgr::firebaseConfigFeteched, &bridge(), [&](bool isThere) {
        isFetched = isThere;
        // The server's address may not be known yet.
        if (!isThere)
            QTimer::singleShot(50, &bridge(), [values] { values->fetchRemoteConfig(true); });
    });
    ASSERT_TRUE(values->init());
    EXPECT_FALSE(values->init());
    ASSERT_TRUE(waitFor([&] { return isFetched; }));
    EXPECT_EQ(values->getStringValue("greeting"), "Hello");
    EXPECT_EQ(values->getJsonValue("limits").object()["files"], 20);
    EXPECT_TRUE(values->getStringValue("").isEmpty());
    EXPECT_TRUE(bridge().checkABTestTagExist("small-suite"));
    EXPECT_FALSE(bridge().checkABTestTagExist("other"));
    values->unInit();
}

TEST(KDcProbability, TheLastDigitsOfAnIdentifierTellWhoIsAsked)
{
    using KDcInfoCDetail::isUserAsked;
    EXPECT_TRUE(isUserAsked("0067", KDcOneUserIn100));
    EXPECT_FALSE(isUserAsked("0068", KDcOneUserIn100));
    EXPECT_TRUE(isUserAsked("ab03ED", KDcOneUserIn1000));
    EXPECT_FALSE(isUserAsked("xyz!", KDcOneUserIn100));
    EXPECT_TRUE(isUserAsked("xyz!", KDcEveryUser));
    EXPECT_FALSE(isUserAsked("0003", KDcProbability(7)));
}

TEST_F(KDcInfoCTest, ValuesThatAreRequestedWhenTheUserAgreesArrive)
{
    startProgram("[Support]\nisNeedAcceptPrivacy=true\n");
    bridge().ensurePolished();
    ASSERT_TRUE(waitFor([&] { return !m_servers.requests("/dwParametersServer").empty(); }));
    KFirebaseMgr* const values = KFirebaseMgr::instance();
    std::optional<bool> isFetched;
    QObject::connect(values, &KFirebaseMgr::firebaseConfigFeteched, &bridge(),
                     [&](bool isThere) { isFetched = isThere; });
    krt::KCommonSettings().setValue("isProtocolAccpeted", true);
    ASSERT_TRUE(values->init());
    EXPECT_TRUE(waitFor([&] { return isFetched.has_value(); }));
    EXPECT_TRUE(isFetched.value_or(false));
    values->unInit();
}

} // namespace
