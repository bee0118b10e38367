#include "services/account/KAccountSdkProxy.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "plugins/PluginKeeper.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/PluginFolders.h"
#include "servers/PluginPackages.h"
#include "services/account/IAuthProvider.h"
#include "services/account/LateValue.h"
#include "support/HostTest.h"
#include "support/SignIn.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSExtentionObject.h"

#include <QDesktopServices>
#include <QDir>
#include <QFile>
#include <QUrl>

#include <dlfcn.h>

namespace {

using kacctoutsdk::AccountEventType;
using kacctoutsdk::KAccountSdkProxy;
using ::testing::ElementsAre;

class Receiver : public QObject
{
    Q_OBJECT

public:
    int calls = 0;
    QList<QUrl> opened;

public Q_SLOTS:
    void hear() { ++calls; }
    void open(const QUrl& url) { opened << url; }
};

class KAccountSdkProxyTest : public support::HostTest
{
protected:
    void emitEvent(int type, const QVariant& value)
    {
        QMetaObject::invokeMethod(sdk.getInternealSdk(), "accountEventNotify",
                                  Q_ARG(kacctoutsdk::AccountEventType, AccountEventType(type)),
                                  Q_ARG(QVariant, value));
    }

    KAccountSdkProxy& sdk = *application.getAccountSDK();
    Receiver receiver;
};

TEST_F(KAccountSdkProxyTest, WithoutItsAddOnEveryAnswerIsEmpty)
{
    const QString file = krt::dirs::halvaneHome() + "/accounts.json";
    sdk.uninit();
    ASSERT_TRUE(QDir().mkpath(file)) << "which can't be read";
    EXPECT_TRUE(sdk.init()) << "whatever comes of it";
    EXPECT_FALSE(sdk.init());
    EXPECT_EQ(sdk.getAccount("commonweb"), nullptr);
    EXPECT_EQ(sdk.getAccountService(), nullptr);
    EXPECT_EQ(sdk.getInternealSdk(), nullptr);
    EXPECT_EQ(sdk.query("any", 5), 5);
    EXPECT_EQ(sdk.getAccountProperty("objectName", 5), 5);
    EXPECT_EQ(sdk.generateConfirmId(), "");
    EXPECT_FALSE(sdk.login({}));
    EXPECT_FALSE(sdk.openUrl("https://halvane.example", nullptr, {}));
    ASSERT_TRUE(sdk.getAuthProvider());
    QVariantMap headers;
    EXPECT_FALSE(sdk.getAuthProvider()->getCookieHeaders(headers, QUrl("https://halvane.example")));

    // The next call loads the add-on when its file is available.
    sdk.uninit();
    QDir().rmdir(file);
    EXPECT_TRUE(application.getAccountSDK()->getAccount("commonweb"));
}

TEST_F(KAccountSdkProxyTest, TheAddOnGetsTheAddressesAfterTheStart)
{
    QVariantMap configuration;
    const QObject test;
    QObject::connect(&sdk, &KAccountSdkProxy::configUpdated, &test,
                     [&](const QVariantMap& updated) { configuration = updated; });
    ASSERT_TRUE(waitFor([&] { return !configuration.isEmpty(); }));
    EXPECT_EQ(configuration["domainUrl"].toMap()["account"], "https://account.halvane.example");
    EXPECT_EQ(configuration["intranetVersion"], "false");
}

TEST(LateValue, IsComputedWhenTheAddOnReadsIt)
{
    static int computed = 0;
    const QVariantMap environment{
        {"intranetVersion", kacctoutsdk::late(+[] { return QString::number(++computed); })},
        {"domainUrl", kacctoutsdk::late(+[] {
             return QVariantMap{{"account", ++computed}};
         })}};
    EXPECT_EQ(computed, 0);
    EXPECT_EQ(environment["intranetVersion"].toString(), "1");
    EXPECT_EQ(environment["intranetVersion"], "2");
    EXPECT_EQ(environment["domainUrl"].toMap()["account"], 3);
    EXPECT_EQ(environment["domainUrl"].value<QVariantMap>()["account"], 4);
    EXPECT_EQ(environment["intranetVersion"].toByteArray(), "5");
}

TEST_F(KAccountSdkProxyTest, NewsComeOnceAlsoAfterARestart)
{
    int ends = 0;
    QStringList order;
    const QObject test; // the kit outlives the test
    QObject::connect(&sdk, &KAccountSdkProxy::aboutToQuit, &test, [&] {
        ++ends;
        EXPECT_EQ(corvane::currentAccount(), nullptr) << "nor does it begin again";
    });
    sdk.uninit();
    EXPECT_EQ(ends, 1);
    sdk.init();
    EXPECT_TRUE(sdk.connectToLoginInfoChanged("", &receiver, SLOT(hear())));
    EXPECT_FALSE(sdk.connectToUserInfoChanged("", &receiver, SLOT(missing())));
    QObject::connect(&sdk, &KAccountSdkProxy::currentAccountChanged, &test, [&] { order << "account"; });
    QObject::connect(&sdk, &KAccountSdkProxy::userInfoChanged, &test, [&] { order << "user"; });
    QObject::connect(&sdk, &KAccountSdkProxy::accountInfoReady, &test, [&] { order << "ready"; });
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_EQ(receiver.calls, 1);
    EXPECT_THAT(order, ElementsAre(QString("account"), QString("user"), QString("ready")));
}

TEST_F(KAccountSdkProxyTest, EventsChangeTheProxyAndOpenPages)
{
    QStringList order;
    const QObject test;
    QObject::connect(&sdk, &KAccountSdkProxy::proxySettingChanged, &test, [&] { order << "proxy"; });
    QObject::connect(&sdk, &KAccountSdkProxy::accountEventNotify, &test,
                     [&](AccountEventType type) { order << QString::number(type); });
    QDesktopServices::setUrlHandler("https", &receiver, "open");
    emitEvent(5, {});
    emitEvent(11, "https://vip.halvane.example/buy");
    emitEvent(3, {});
    QDesktopServices::unsetUrlHandler("https");
    EXPECT_THAT(order, ElementsAre(QString("proxy"), QString("5"), QString("3")));
    EXPECT_THAT(receiver.opened, ElementsAre(QUrl("https://vip.halvane.example/buy")));
}

// Stores only the functions that pages would find.
class Keeper : public support::PluginKeeper
{
public:
    void registerPluginApiToJs(const QString& apiNamespace, ApiCreator creator) override
    {
        EXPECT_EQ(apiNamespace, "Account");
        creators << creator;
    }

    QVector<ApiCreator> creators;
};

TEST_F(KAccountSdkProxyTest, PagesLearnWhetherSomebodyIsSignedIn)
{
    Keeper keeper;
    sdk.uninit();
    sdk.init();
    ASSERT_EQ(keeper.creators.size(), 2);
    EXPECT_EQ(keeper.creators[0], nullptr) << "taken back with the add-on's end";

    const auto getCreator = reinterpret_cast<HRESULT (*(*)())(KJSVariant&, void*)>(keeper.creators[1]);
    KJSVariant object;
    ASSERT_EQ(getCreator()(object, nullptr), S_OK);
    auto* const account = static_cast<IJSExtentionObject*>(object.toUnknown());
    for (const bool isSignedIn : {false, true}) {
        EXPECT_EQ(isSignedIn ? support::signIn("Ann") : QString(), "");
        KJSVariant answer;
        EXPECT_EQ(account->GetProperty({}, 0, &answer), S_OK);
        EXPECT_EQ(answer.boolean != VARIANT_FALSE, isSignedIn);
    }
}

class PublishedAddOnTest : public support::PluginProgram
{
protected:
    static QString loadedLibrary()
    {
        Dl_info library = {};
        ::dladdr(reinterpret_cast<void*>(corvane::accountSdk()->resolve("GetAccountInterface")), &library);
        return QFile::decodeName(library.dli_fname);
    }
};

TEST_F(PublishedAddOnTest, IsFetchedForTheNextStart)
{
    const QString name = krt::getLibFileName("kaccountsdk");
    QFile file(krt::dirs::frameworks("addons/kzarnaccountsdk/" + name));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const servers::PluginSigner signer;
    servers::PluginFiles files{{name, file.readAll()}};
    files.insert("md5.ini", servers::libraryList(files, signer));
    servers::Answer package{200, servers::wholePackage(files, signer)};
    m_servers.on("GET", "/plugins/kzarnaccountsdk/", "The add-on", [&](const auto&) { return package; });

    startProgram({}, "elsewhere");
    EXPECT_EQ(loadedLibrary(), file.fileName());
    const QString listed = versionStoragePath("kzarnaccountsdk", "1.0.0.1", false);
    const auto isFetched = [&] { return QFile::exists(listed + '/' + AttributeFileName); };
    ASSERT_TRUE(waitFor(isFetched));
    endProgram();
    startProgram({}, "elsewhere");
    EXPECT_TRUE(krt::dirs::inPluginDownloadDir(loadedLibrary())) << qPrintable(loadedLibrary());
    // This copy has no dialogs beside it.
    EXPECT_EQ(support::signIn("Ann"), "");
    endProgram();

    // An older copy that isn't listed any more neither hides the installed one nor replaces the listed
    // version.
    ASSERT_TRUE(QDir().rename(listed, versionStoragePath("kzarnaccountsdk", "1.0.0.0", false)));
    files.remove("md5.ini");
    package.body = servers::wholePackage(files, signer);
    startProgram({}, "elsewhere");
    EXPECT_EQ(loadedLibrary(), file.fileName());
    EXPECT_TRUE(waitFor(isFetched));
    endProgram();
    startProgram({}, "elsewhere");
    EXPECT_EQ(loadedLibrary(), file.fileName()) << "the new copy isn't signed";
    endProgram();
}

} // namespace

#include "KAccountSdkProxyTest.moc"
