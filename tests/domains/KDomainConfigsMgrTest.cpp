#include "services/domains/KDomainConfigsMgr.h"
#include "core/KCoreApplication.h"
#include "net/KNetworkStateMaintainer.h"
#include "platform/krt/kcc.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/KTimerByIdle.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QDir>
#include <QDirIterator>

#include <thread>

namespace {

const QByteArray Chain = "\n[Support]\nDomainMgrUsingNewConfigMgr=true\nDomainCfgVerifySignature=true\n";

// Starts the servers and writes the product file, which must exist before the application.
class ServersFirst
{
protected:
    explicit ServersFirst(const QByteArray& more = {})
    {
        local.setProductValue("Value/DomainMgrGlobalAccountDomainUrl", "value", "https://login.example/all");
        support::writeProductFile(local.productText() + Chain + more);
    }

    support::LocalServers local;
};

class KDomainConfigsMgrTest : protected ServersFirst, public support::HostTest
{
protected:
    KDomainMgr& manager() { return *application.getDomainMgr(); }

    bool waitForUrl(const QString& service, const QString& wanted)
    {
        return waitFor([&] { return manager().getDomainUrl(service) == wanted; }, 60000);
    }

    static QStringList copies()
    {
        QStringList files;
        const QDir home(qEnvironmentVariable("HOME"));
        QDirIterator all(home.path(), {"domain_*.cfg"}, QDir::Files, QDirIterator::Subdirectories);
        while (all.hasNext())
            files << all.next();
        return files;
    }
};

} // namespace

TEST_F(KDomainConfigsMgrTest, TheFirstSourceThatKnowsAServiceAnswers)
{
    EXPECT_EQ(manager().getDomainUrl("account"), "https://login.example/all");
    ASSERT_TRUE(waitForUrl("drive", local.url("/drive")));

    bool isFinished = false;
    std::thread([&] { manager().updateAccountDomain("ann", "34", "", [&] { isFinished = true; }); }).join();
    ASSERT_TRUE(waitFor([&] { return isFinished; }));
    EXPECT_EQ(manager().getDomainUrl("drive"), local.url("/of/34"));
    EXPECT_EQ(manager().getDomainUrl("form"), local.url("/form"));
    // The account's source knows the service, but not in this region.
    EXPECT_EQ(manager().getDomainUrl("drive", "CN"), "");

    // After Ann has signed out, her addresses are still available from the cache when it has been written.
    manager().updateAccountDomain("", "", "", {});
    EXPECT_EQ(manager().getDomainUrl("drive"), local.url("/drive"));
    EXPECT_TRUE(
        waitFor([&] { return manager().getUserDomainUrlFromCache("ann", "drive") == local.url("/of/34"); }));
    EXPECT_EQ(manager().getUserDomainUrlFromCache("bob", "drive"), local.url("/drive"));
}

TEST_F(KDomainConfigsMgrTest, ThoseOfTheAccountsCompanyComeAndGoWithIt)
{
    ASSERT_TRUE(waitForUrl("drive", local.url("/drive")));
    ASSERT_EQ(support::signIn("Ann"), "");
    const QVariantMap company{{"companyId", "34"}};
    QMetaObject::invokeMethod(application.getAccountSDK()->getInternealSdk(), "changeAccount",
                              Q_ARG(QVariantMap, company));
    EXPECT_TRUE(waitForUrl("drive", local.url("/of/34")));
    const auto change = [this](const QString& companyId) {
        QMetaObject::invokeMethod(application.getAccountSDK()->getInternealSdk(), "changeAccount",
                                  Q_ARG(QVariantMap, (QVariantMap{{"companyId", companyId}})));
    };
    change("56");
    EXPECT_NE(manager().getDomainUrl("drive"), local.url("/of/34"));
    EXPECT_TRUE(waitForUrl("drive", local.url("/of/56")));
    change("");
    EXPECT_EQ(manager().getDomainUrl("drive"), local.url("/drive"));
    const QString ann = application.getAccountSDK()->getAccount({})->userId();
    EXPECT_EQ(manager().getUserDomainUrlFromCache(ann, "drive"), local.url("/drive"));
    change("34");
    EXPECT_TRUE(waitForUrl("drive", local.url("/of/34")));
    const QList<KDomainServiceState> states = manager().getServiceStates();
    EXPECT_TRUE(std::any_of(states.begin(), states.end(), [this](const KDomainServiceState& state) {
        return state.name == "drive" && state.url == local.url("/of/34");
    }));

    KDomainMgr firstAskedBefore, firstAskedThen;
    EXPECT_EQ(firstAskedBefore.getDomainUrl("drive"), local.url("/of/34"));
    int asked = 0;
    QObject::connect(application.getAccountSDK(), &kacctoutsdk::KAccountSdkProxy::currentAccountChanged,
                     &application, [&] {
                         for (const KDomainMgr* domains : {&manager(), &firstAskedBefore, &firstAskedThen}) {
                             EXPECT_EQ(domains->getDomainUrl("drive"), local.url("/drive")) << asked;
                             ++asked;
                         }
                     });
    application.getAccountSDK()->logout({});
    EXPECT_EQ(asked, 3) << "who hears of the account finds its servers";
}

TEST_F(KDomainConfigsMgrTest, WrongAnswersAreTriedAgainAndChangeNothing)
{
    local.spoil("/domains/all", servers::Fault::wrong({200, "{\"error\": 5}"}), 2);
    EXPECT_EQ(manager().getDomainUrl("drive"), "https://drive.halvane.example");
    ASSERT_TRUE(waitForUrl("drive", local.url("/drive")));
    EXPECT_EQ(local.requests("/domains/all").size(), 3u);
}

TEST_F(KDomainConfigsMgrTest, ServersAreAskedAgainWhenTheNetworkReturnsAfterTheLastTry)
{
    local.spoil("/domains/all", servers::Fault::wrong({503}), 4);
    // A busy computer may give up a request before it reaches the server, so the requests aren't counted.
    EXPECT_TRUE(waitFor([&] {
        Q_EMIT KNetworkStateMaintainer::instance()->networkStateChange(true);
        return manager().getDomainUrl("drive") == local.url("/drive");
    }));
}

TEST_F(KDomainConfigsMgrTest, UsesTheCacheOfflineUnlessItWasModified)
{
    ASSERT_TRUE(waitForUrl("drive", local.url("/drive")));
    const QString key = "vekoffice/common/DomainMgr/CfgSign/";
    ASSERT_TRUE(waitFor([&] {
        return !copies().isEmpty() &&
               !krt::kcc::flushRead(key + QFileInfo(copies().first()).fileName()).toString().isEmpty();
    }));
    local.setPlugged(false);
    KDomainMgr next;
    EXPECT_EQ(next.getDomainUrl("drive"), local.url("/drive"));

    krt::kcc::flushWrite(key + QFileInfo(copies().first()).fileName(), "0123");
    KDomainMgr afterwards;
    EXPECT_EQ(afterwards.getDomainUrl("drive"), "https://drive.halvane.example");
}

TEST_F(KDomainConfigsMgrTest, AnIdleTimerWithoutAHostThatTellsIsATimer)
{
    KTimerByIdle timer;
    int first = 0;
    int second = 0;
    timer.setInterval(1);
    timer.setSingleShot(true);
    timer.setCallback(&timer, [&] { ++first; });
    timer.start();
    ASSERT_TRUE(waitFor([&] { return first == 1; }));
    // The second callback replaces the first.
    timer.setCallback(&timer, [&] { ++second; });
    timer.start();
    ASSERT_TRUE(waitFor([&] { return second == 1; }));
    EXPECT_EQ(first, 1);
}
