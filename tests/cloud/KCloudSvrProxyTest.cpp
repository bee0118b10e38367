#include "CloudTest.h"

#include "core/FileKinds.h"
#include "core/KLibraries.h"
#include "desktop/KCloudLauncherHelper.h"
#include "platform/KernelEvent.h"
#include "platform/LocalPipe.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KRpcResponse.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/cloud/messages/CloudProcessNames.h"
#include "support/ChildProcess.h"
#include "support/CloudProcess.h"
#include "support/Files.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"
#include "support/VirtualDisplay.h"

#include <QCryptographicHash>
#include <QDesktopServices>
#include <QLocalServer>
#include <QSet>
#include <QThread>
#include <QUrl>

#include <csignal>

#include <sys/resource.h>

using namespace vek::zarn;

namespace {

// Records the results of calls.
class Receiver : public QObject
{
    Q_OBJECT

public:
    QStringList ids;
    int succeeded = 0;
    int failed = 0;
    KRpcResponse lastResponse;
    ZarnIpcResult lastResult;
    WelkinConfigResult lastConfiguration;

public Q_SLOTS:
    void onResponse(bool ok, const QString& id, const KRpcResponse& response)
    {
        count(ok, id);
        lastResponse = response;
    }
    void onResult(bool ok, const QString& id, const vek::zarn::ZarnIpcResult& result)
    {
        count(ok, id);
        lastResult = result;
    }
    void onConfiguration(bool ok, const QString& id, const WelkinConfigResult& result)
    {
        count(ok, id);
        lastConfiguration = result;
    }

private:
    void count(bool ok, const QString& id)
    {
        ids << id;
        ++(ok ? succeeded : failed);
    }
};

class Events : public QObject
{
    Q_OBJECT

public:
    QVariantMap last; // of other providers' drives
    QString folder;   // of a file that can be opened
    QUrl opened;

public Q_SLOTS:
    void onBroadcast(const QVariant& actions)
    {
        const QVariantMap values = actions.toMap();
        if (values["action"] == "othercloud")
            last = values;
        if (values["type"] == "recentFileState" && values["status"] == "6")
            folder = values["folder"].toString();
    }
    void onUrl(const QUrl& url) { opened = url; }
};

class KCloudSvrProxyTest : public support::CloudTest
{
protected:
    bool waitForAnswers(int count)
    {
        return waitFor([=] { return receiver.ids.size() >= count; });
    }

    Receiver receiver;
};

} // namespace

TEST_F(KCloudSvrProxyTest, TheFirstCallStartsTheServiceAndUnknownOnesFail)
{
    EXPECT_FALSE(cloud.checkZarnRunning());
    EXPECT_NE(cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse"), "");
    EXPECT_NE(cloud.asyncCall("noSuchMethod", {}, &receiver, "onResponse"), "");
    EXPECT_TRUE(receiver.ids.isEmpty()) << "answers come later";
    ASSERT_TRUE(waitForAnswers(2));
    EXPECT_EQ(receiver.succeeded, 1);
    EXPECT_EQ(receiver.failed, 1);
    EXPECT_TRUE(cloud.checkZarnRunning());

    struct Unknown
    {};
    EXPECT_EQ(cloud.asynCallEx("zarnIpcCall", Q_ARG(Unknown, Unknown()), &receiver, "onResult"), "");
}

TEST_F(KCloudSvrProxyTest, FollowsTheAccountFromUserToUser)
{
    QStringList changes;
    QObject::connect(&cloud, &KCloudSvrProxy::loginStatusChanged, &cloud, [&] {
        KZarnIpcLoginCache user;
        cloud.getUserLoginInfo(&user);
        changes << (cloud.isLogined() ? user.userName : "nobody");
    });
    cloud.zarnEventObject();
    const auto lastUser = [this] {
        KZarnIpcLoginCache user;
        cloud.getLastUserLoginInfo(&user);
        return user.userName;
    };
    EXPECT_EQ(lastUser(), "");
    // Until the service has reported for the first time, the account is followed directly.
    cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse");
    ASSERT_TRUE(waitForAnswers(1));
    ASSERT_EQ(support::signIn("Ann", support::Password, true, {{"loginSrc", "toolbar"}}), "");
    ASSERT_TRUE(waitFor([&] { return cloud.isLogined(); }));
    EXPECT_EQ(cloud.queryLoginInfo("userName"), "Ann");
    EXPECT_EQ(lastUser(), "Ann");
    EXPECT_EQ(cloud.getLoginSource(), "toolbar");
    EXPECT_TRUE(QDir(cloud.queryLoginInfo("cachePath").toString()).exists());
    ASSERT_EQ(support::signIn("Bea"), "");
    EXPECT_EQ(cloud.queryLoginInfo("userName"), "Bea") << "the service reports her later";
    EXPECT_TRUE(QDir(cloud.queryLoginInfo("syncFileRootPath").toString()).exists());
    ASSERT_TRUE(waitFor([&] { return changes.size() >= 3; }));
    cloud.logout("test");
    ASSERT_TRUE(waitFor([&] { return changes.size() >= 4; }));
    EXPECT_EQ(changes, QStringList({"Ann", "nobody", "Bea", "nobody"}));
    EXPECT_EQ(lastUser(), "Ann") << "who was there when it was asked first";
}

// Programs ask when they start, and some never use the service for anything else.
TEST_F(KCloudSvrProxyTest, KnowsTheUserBeforeTheServiceIsUsed)
{
    QStringList changes;
    QStringList newFolders;
    QObject::connect(&cloud, &KCloudSvrProxy::loginStatusChanged, &cloud, [&] {
        newFolders << cloud.queryLoginInfo("localSyncFolderPathList").toStringList();
        changes << cloud.queryLoginInfo("userName").toString();
    });
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_EQ(newFolders.size(), 1);
    EXPECT_TRUE(cloud.isLogined());
    KZarnIpcLoginCache user;
    cloud.getUserLoginInfo(&user);
    EXPECT_TRUE(!user.syncFileRootPath.isEmpty() && QDir(user.syncFileRootPath).exists());
    EXPECT_TRUE(corvane::checkIsCloudFile(user.syncFileRootPath + "/letter"));
    corvane::accountSdk()->logout({});
    EXPECT_FALSE(cloud.isLogined());
    EXPECT_EQ(changes, QStringList({"Ann", ""}));
    EXPECT_EQ(KLibraries::getInstance()->item("zarnipc"), nullptr);

    ASSERT_EQ(support::signIn("Ann", support::Password, false), "");
    cloud.zarnEventObject();
    EXPECT_TRUE(cloud.isLogined());
    corvane::accountSdk()->logout({});
    EXPECT_FALSE(cloud.isLogined()) << "the service may never report it";
}

TEST_F(KCloudSvrProxyTest, FollowsTheAccountWhileTheServiceCantStart)
{
    const platform::KernelEvent isReady(CloudProcessIsReady, platform::KernelEvent::Reset::Manual);
    QLocalServer silent;
    ASSERT_TRUE(silent.listen(platform::pipePath(CloudPipe)));
    cloud.zarnEventObject();
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_EQ(cloud.queryLoginInfo("userName"), "Ann");
    ASSERT_EQ(support::signIn("Bea"), "");
    EXPECT_EQ(cloud.queryLoginInfo("userName"), "Bea");
}

TEST_F(KCloudSvrProxyTest, ANewTeamIsNewsOfTheUsersCompany)
{
    EXPECT_FALSE(cloud.notifyEnterpriseTeamCreated("toolbar")) << "nobody is signed in";
    ASSERT_EQ(support::signIn("Ann"), "");
    int news = 0;
    QObject::connect(corvane::accountSdk(), &kacctoutsdk::KAccountSdkProxy::companyInfoChanged, &cloud,
                     [&] { ++news; });
    EXPECT_TRUE(cloud.notifyEnterpriseTeamCreated("toolbar"));
    EXPECT_EQ(news, 1);
}

TEST_F(KCloudSvrProxyTest, EachCallHasOneAnswerAlsoWhenTheServiceIsKilled)
{
    constexpr int half = 500;
    QSet<QString> ids;
    ZarnIpcArg argument;
    argument.method = "getSanboxCloudCacheSize";
    const auto callHalf = [&] {
        for (int call = 0; call < half; ++call)
            ids << cloud.asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), &receiver, "onResult");
    };
    callHalf();
    ASSERT_TRUE(waitForAnswers(half));
    const pid_t process = support::cloudProcess();
    ASSERT_NE(process, 0);
    ::kill(process, SIGSTOP);
    ASSERT_TRUE(waitFor([=] { return support::isStopped(process); }));
    callHalf();
    ::kill(process, SIGKILL);
    ASSERT_TRUE(waitForAnswers(2 * half));
    EXPECT_EQ(receiver.succeeded, half);
    EXPECT_EQ(receiver.failed, half);
    cloud.updateLoginStatus();

    // The next call starts the service again.
    ids << cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse");
    ASSERT_TRUE(waitForAnswers(2 * half + 1));
    EXPECT_EQ(receiver.succeeded, half + 1);
    EXPECT_EQ(QSet<QString>(receiver.ids.begin(), receiver.ids.end()), ids);
    EXPECT_EQ(receiver.ids.size(), ids.size());
}

// Programs often start when the service of earlier ones is just ending.
TEST_F(KCloudSvrProxyTest, AServiceThatEndsBeforeItsFirstReportIsReplaced)
{
    ASSERT_TRUE(waitFor([&] { return application.getThreadTiming()->isThreadTimingFinished(); }));
    ASSERT_EQ(support::signIn("Ann"), "");
    {
        const platform::KernelEvent isReady(CloudProcessIsReady, platform::KernelEvent::Reset::Manual);
        QLocalServer ending;
        ASSERT_TRUE(ending.listen(platform::pipePath(CloudPipe)));
        cloud.zarnEventObject();
    }
    EXPECT_TRUE(waitForService());
}

TEST_F(KCloudSvrProxyTest, AnswersThousandsOfCallsInARow)
{
    constexpr int count = 3000;
    for (int call = 0; call < count; ++call)
        cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse");
    ASSERT_TRUE(waitForAnswers(count));
    EXPECT_EQ(receiver.succeeded, count);

    // The service ends when it has answered a few calls and most of them still wait.
    constexpr int many = 30000;
    for (int call = 0; call < many; ++call)
        cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse");
    ASSERT_TRUE(waitForAnswers(count + 1));
    const pid_t process = support::cloudProcess();
    ASSERT_NE(process, 0);
    ::kill(process, SIGKILL);
    while (support::cloudProcess() != 0)
        QThread::msleep(10);
    ASSERT_TRUE(waitForAnswers(count + many));
    EXPECT_LT(receiver.failed, 1000) << "the others are sent to the next one";
}

// Signs Ann in, who has a letter in the cloud. Earlier versions of the service made copies of such files.
class CloudCopiesTest : public KCloudSvrProxyTest
{
protected:
    void SetUp() override
    {
        std::signal(SIGXFSZ, SIG_IGN); // inherited by the service, whose disk can be full
        QObject::connect(cloud.zarnEventObject(), SIGNAL(signal_broadcastEx(QVariant)), &events,
                         SLOT(onBroadcast(QVariant)));
        ASSERT_EQ(support::signIn("Ann"), "");
        ASSERT_TRUE(waitForService());
        original = support::writeFile(cloud.queryLoginInfo("syncFileRootPath").toString() + "/letter.txt",
                                      "Dear Bea");
        const QByteArray id = QByteArray("pletter.txt").toBase64(QByteArray::Base64UrlEncoding);
        file.fileid = id.toStdString();
        copy = cloud.queryLoginInfo("cachePath").toString() + '/' +
               QCryptographicHash::hash(id, QCryptographicHash::Md5).toHex() + "/letter.txt";
    }

    static void setTime(const QString& path, const QDateTime& time)
    {
        QFile changed(path);
        ASSERT_TRUE(changed.open(QFile::ReadWrite) && changed.setFileTime(time, QFile::FileModificationTime));
    }
    void makeCopy(const QByteArray& text)
    {
        const QDateTime time = QFileInfo(original).lastModified();
        setTime(support::writeFile(QFileInfo(copy).path() + "/.downloaded", ""), time);
        setTime(support::writeFile(copy, text),
                text == support::contentOf(original) ? time : time.addSecs(9));
    }
    // Returns the folder that the service reports for the letter.
    QString folderToOpen()
    {
        events.folder.clear();
        cloud.asynCallEx("downloadFileFromCloud", Q_ARG(DownloadCloudFileArg, file), nullptr, {});
        EXPECT_TRUE(waitFor([this] { return !events.folder.isEmpty(); }));
        return events.folder;
    }

    Events events;
    DownloadCloudFileArg file;
    QString original;
    QString copy;
};

TEST_F(CloudCopiesTest, AreClearedExceptThoseInUse)
{
    makeCopy("Dear Bea");
    QStringList codes;
    QObject::connect(&cloud, &KCloudSvrProxy::sigClearSanboxCloudCache, &cloud,
                     [&](const QString& code) { codes << code; });
    const auto clear = [&](const QStringList& kept) {
        cloud.clearSanboxCloudCache(kept);
        return waitFor([&, before = codes.size()] { return codes.size() > before; });
    };
    ASSERT_TRUE(clear({QString::fromStdString(file.fileid)}));
    EXPECT_TRUE(QFile::exists(copy));
    ASSERT_TRUE(clear({}));
    EXPECT_FALSE(QFile::exists(copy));
    // A program that has the copy open can save it after it was cleared.
    support::writeFile(copy, "saved later");
    ASSERT_TRUE(clear({}));
    EXPECT_EQ(support::contentOf(copy), "saved later");
}

TEST_F(CloudCopiesTest, AreReplacedByTheCloudsFiles)
{
    const QString folder = QFileInfo(original).path();
    EXPECT_EQ(folderToOpen(), folder);
    EXPECT_FALSE(QFile::exists(copy));
    makeCopy("Dear Bea");
    EXPECT_EQ(folderToOpen(), folder);

    // What the user has saved in a copy is moved into the cloud as soon as there is room.
    makeCopy("Dear Bea, dear Tom");
    rlimit usual;
    ASSERT_EQ(::getrlimit(RLIMIT_FSIZE, &usual), 0);
    const rlimit full{0, usual.rlim_max};
    ASSERT_EQ(::prlimit(support::cloudProcess(), RLIMIT_FSIZE, &full, nullptr), 0);
    EXPECT_EQ(folderToOpen(), QFileInfo(copy).path());
    EXPECT_EQ(support::contentOf(original), "Dear Bea");
    EXPECT_EQ(support::contentOf(copy), "Dear Bea, dear Tom");
    ASSERT_EQ(::prlimit(support::cloudProcess(), RLIMIT_FSIZE, &usual, nullptr), 0);
    EXPECT_EQ(folderToOpen(), folder);
    EXPECT_EQ(support::contentOf(original), "Dear Bea, dear Tom");
    EXPECT_FALSE(QFile::exists(copy));

    // If the cloud's file has changed as well, both versions are kept.
    makeCopy("from the copy");
    support::writeFile(original, "from the cloud");
    setTime(original, QDateTime::currentDateTime().addSecs(60));
    EXPECT_EQ(folderToOpen(), folder);
    EXPECT_EQ(support::contentOf(original), "from the cloud");
    EXPECT_EQ(support::contentOf(folder + "/letter(1).txt"), "from the copy");
    EXPECT_EQ(QDir(folder).entryList(QDir::Files), QStringList({"letter(1).txt", "letter.txt"}));
}

TEST_F(KCloudSvrProxyTest, KeepsConfigurationForWhoIsSignedIn)
{
    WelkinConfigSetDataArg change;
    change.configKey = "editor";
    change.configValue = R"({"size": 12})";
    WelkinConfigGetDataArg question;
    question.configKey = "editor";
    const auto exchange = [&] {
        cloud.asynCallEx("setWelkinConfigData", Q_ARG(WelkinConfigSetDataArg, change), &receiver,
                         "onConfiguration");
        cloud.asynCallEx("getWelkinConfigData", Q_ARG(WelkinConfigGetDataArg, question), &receiver,
                         "onConfiguration");
        receiver.ids.clear();
        EXPECT_TRUE(waitForAnswers(2));
        return receiver.lastConfiguration;
    };
    EXPECT_NE(exchange().code, 0) << "nobody is";
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitForService());
    EXPECT_EQ(exchange().resultMap["config_data"], change.configValue);
    change.configValue = "no object";
    EXPECT_EQ(exchange().resultMap["config_data"], R"({"size": 12})");
    question.extraParam["user_id"] = "another";
    EXPECT_NE(exchange().code, 0);
}

TEST_F(KCloudSvrProxyTest, NotifiesTheAccountClientOfTheConnection)
{
    kacctoutsdk::KAccountSdkProxy& sdk = *application.getAccountSDK();
    int online = 0;
    int checks = 0;
    QObject::connect(&sdk, &kacctoutsdk::KAccountSdkProxy::accountOnline, &sdk, [&] { ++online; });
    QObject::connect(&sdk, &kacctoutsdk::KAccountSdkProxy::startZarnCheck, &sdk, [&] { ++checks; });
    ASSERT_TRUE(waitFor([&] { return application.getThreadTiming()->isThreadTimingFinished(); }));
    Q_EMIT cloud.zarnOffline(); // reports that the state may have changed
    EXPECT_EQ(online, 1);

    cloud.setProperty("supportZarnCheck", true);
    sdk.login({{"bSupportZarnCheck", false}});
    EXPECT_EQ(checks, 0);
    sdk.login({});
    EXPECT_EQ(checks, 1);
}

// Special characters in an address must not change the command's parts.
TEST_F(KCloudSvrProxyTest, CommandsReachTheServiceInOnePiece)
{
    Events events;
    ASSERT_TRUE(QObject::connect(cloud.zarnEventObject(), SIGNAL(signal_broadcastEx(QVariant)), &events,
                                 SLOT(onBroadcast(QVariant))));
    // The first command starts the service. For the second one, it is already running.
    for (const QString drive : {"my drive&type=x%20", "another"}) {
        cloud.loginOtherCloud(drive, "web", "");
        ASSERT_TRUE(waitFor([&] { return events.last["source"] == drive; }));
        EXPECT_EQ(events.last["step"], "loginFail");
    }
}

// Installs a background program that records its arguments.
struct BackgroundProgram
{
    BackgroundProgram()
    {
        support::writeFile(path,
                           "#!/bin/sh\nprintf '%s|' \"$@\" > \"$0.out.new\"\nmv \"$0.out.new\" \"$0.out\"\n");
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        support::writeProductFile("[Product]\nBackgroundHost=\"" +
                                  QDir(krt::dirs::app()).relativeFilePath(path).toUtf8() + "\"\n");
    }

    const QString path = QDir::homePath() + "/background";
};

class BackgroundProgramTest : protected BackgroundProgram, public support::CloudTest
{};

TEST_F(BackgroundProgramTest, IsStartedWithItsCommand)
{
    ASSERT_TRUE(corvane::KCloudLauncherHelper::run(corvane::KLauncherRunParam("tool", {"a b"})));
    ASSERT_TRUE(waitFor([&] { return QFile::exists(path + ".out"); }));
    EXPECT_EQ(support::contentOf(path + ".out"), "Run|tool|a b|");
    EXPECT_EQ(support::cloudProcess(), 0) << "the path is wrong from the service's folder";
}

TEST_F(KCloudSvrProxyTest, WithoutToolsTheDiagnosisIsAPageThatHelps)
{
    Events events;
    QDesktopServices::setUrlHandler("https", &events, "onUrl");
    int kind = 7;
    EXPECT_FALSE(cloud.startDiagnosis(3, "tests", kind, "Help"));
    EXPECT_EQ(kind, 7);
    EXPECT_TRUE(cloud.startDiagnosis(0, "tests", kind, "Help"));
    EXPECT_EQ(kind, 1);
    EXPECT_EQ(events.opened, QUrl("https://helpdesk.halvane.example/detail?id=24"));
    QDesktopServices::unsetUrlHandler("https");
}

// Runs one program of the suite, and a second one in a forked process, whose exit code is its result.
class Program : public support::CloudTest
{
public:
    Program() { cloud.zarnEventObject(); }
    bool waitUntilSignedIn()
    {
        return waitFor([this] { return cloud.isLogined(); });
    }
    bool waitUntilSignedOut()
    {
        return waitFor([this] { return !corvane::currentAccount() && !cloud.isLogined(); });
    }

private:
    void TestBody() override {}
};

// The service and the other program report a sign-in in any order.
TEST(CloudServiceOfTwoPrograms, KnowsWhoIsSignedInToTheOther)
{
    const pid_t other = support::inProcess([] {
        Program program;
        std::_Exit(support::signIn("Ann").isEmpty() && program.waitUntilSignedOut() ? 0 : 1);
    });
    Program program;
    EXPECT_TRUE(program.waitUntilSignedIn());
    corvane::accountSdk()->logout({});
    EXPECT_EQ(support::wait(other), 0);
}

class SignInWindowTest : public support::ManagedDisplay, public support::CloudTest
{};

TEST_F(SignInWindowTest, ProgramsKnowWhetherSomebodyIsSigningIn)
{
    EXPECT_FALSE(cloud.isLoginWinVisible());
    cloud.login(KCloudSvrProxy::NormalAd, {}, "tests");
    EXPECT_TRUE(waitFor([&] { return cloud.isLoginWinVisible(); }));
    for (QWidget* const window : QApplication::topLevelWidgets())
        window->close();
    EXPECT_TRUE(waitFor([&] { return !cloud.isLoginWinVisible(); }));
}

#include "KCloudSvrProxyTest.moc"
