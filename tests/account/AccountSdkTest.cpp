#include "core/CloudUser.h"
#include "core/KCoreApplication.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/HostTest.h"
#include "support/LoggedLines.h"
#include "support/SignIn.h"

#include <QDialog>
#include <QDir>
#include <QFile>
#include <QPointer>

#include <functional>
#include <thread>

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

using kacctoutsdk::IAccount;
using kacctoutsdk::KAccountSdkProxy;
using support::signIn;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

const QString accountsFile()
{
    return krt::dirs::halvaneHome() + "/accounts.json";
}

class AccountSdkTest : public support::HostTest
{
protected:
    bool changeAccount(const QVariantMap& values)
    {
        bool isChanged = false;
        QMetaObject::invokeMethod(sdk.getInternealSdk(), "changeAccount", Q_RETURN_ARG(bool, isChanged),
                                  Q_ARG(QVariantMap, values));
        return isChanged;
    }

    KAccountSdkProxy& sdk = *application.getAccountSDK();
};

TEST_F(AccountSdkTest, SigningInNeedsTheRightPasswordOrANewName)
{
    EXPECT_EQ(corvane::currentAccount(), nullptr);
    EXPECT_FALSE(sdk.getAccount("commonweb")->isLogined());
    const struct
    {
        const char* name;
        const char* password;
        bool isNew;
        const char* problem;
    } attempts[] = {
        {"Ann", "correct horse", false, "Wrong name or password."},
        {"Ann", "short", true, "The password needs at least 8 characters."},
        {"Ann", "correct horse", true, ""},
        {"ann", "another horse", true, "An account with this name already exists."},
        {"Ann", "another horse", false, "Wrong name or password."},
        {"ann", "correct horse", false, ""},
        {"Bob", "correct horse", true, ""},
    };
    for (const auto& attempt : attempts)
        EXPECT_EQ(signIn(attempt.name, attempt.password, attempt.isNew), attempt.problem) << attempt.name;
    ASSERT_TRUE(corvane::currentAccount());
    EXPECT_EQ(corvane::currentAccount()->userInfo().userName, "Bob");

    EXPECT_TRUE(sdk.logout({}));
    EXPECT_FALSE(sdk.logout({}));
    EXPECT_EQ(corvane::currentAccount(), nullptr);
}

TEST_F(AccountSdkTest, AModalDialogGetsItsOwnSignInDialog)
{
    ASSERT_TRUE(sdk.login({}));
    const QPointer<QWidget> blocked = QApplication::activeModalWidget();
    ASSERT_TRUE(blocked);
    QDialog modal;
    modal.setModal(true);
    modal.show();
    EXPECT_EQ(signIn("Ann"), "");
    EXPECT_FALSE(blocked);
}

TEST_F(AccountSdkTest, AProgramThatIsNotifiedCanLetTheUserSignInAgain)
{
    bool isAgain = false;
    QObject::connect(&sdk, &KAccountSdkProxy::currentAccountChanged, &sdk, [&] {
        if (std::exchange(isAgain, true))
            return;
        QDialog modal;
        modal.setModal(true);
        modal.show();
        EXPECT_EQ(signIn("Bob"), "");
    });
    EXPECT_EQ(signIn("Ann"), "");
    EXPECT_TRUE(isAgain);
    EXPECT_EQ(corvane::currentAccount()->userInfo().userName, "Bob");
}

TEST_F(AccountSdkTest, ADialogThatIsClosingIsntShownAgain)
{
    ASSERT_TRUE(sdk.login({}));
    QApplication::activeModalWidget()->close();
    ASSERT_TRUE(sdk.login({}));
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QWidget* const second = QApplication::activeModalWidget();
    ASSERT_TRUE(second);
    QObject::connect(second, &QObject::destroyed, &sdk, [&] { EXPECT_TRUE(sdk.login({})); });
    second->close();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_EQ(support::fillSignInDialog("Ann"), "");
}

TEST_F(AccountSdkTest, ADialogThatOpensWhileAnotherIsClosingBelongsToTheSameWindow)
{
    QWidget window;
    window.show();
    QApplication::setActiveWindow(&window);
    ASSERT_TRUE(sdk.login({}));
    auto* const first = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    ASSERT_TRUE(first);
    QObject::connect(first, &QDialog::finished, &sdk, [&] {
        QApplication::setActiveWindow(nullptr);
        EXPECT_TRUE(sdk.login({}));
    });
    first->close();
    QWidget* const second = QApplication::activeModalWidget();
    ASSERT_TRUE(second && second != first);
    EXPECT_EQ(second->parentWidget(), &window);

    second->close();
    window.hide();
    QApplication::setActiveWindow(nullptr);
    ASSERT_TRUE(sdk.login({}));
    const QWidget* const third = QApplication::activeModalWidget();
    ASSERT_TRUE(third);
    EXPECT_FALSE(third->parentWidget()) << "the window is closed, and a dialog disappears with its window";
}

TEST_F(AccountSdkTest, AProgramThatIsNotifiedCanAskForAnotherAccount)
{
    bool isAgain = false;
    QObject::connect(&sdk, &KAccountSdkProxy::currentAccountChanged, &sdk, [&] {
        if (std::exchange(isAgain, true))
            return;
        EXPECT_TRUE(sdk.login({}));
    });
    EXPECT_EQ(signIn("Ann"), "");
    EXPECT_EQ(support::fillSignInDialog("Bob"), "");
    EXPECT_EQ(corvane::currentAccount()->userInfo().userName, "Bob");
}

TEST(AccountAtTheStart, OtherThreadsSeeWhoIsSignedIn)
{
    const auto run = [](const std::function<void()>& work) {
        int argumentCount = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        const KCoreApplication application(argumentCount, arguments, "tests", "Divive", "6.0.0");
        work();
    };
    run([] { ASSERT_EQ(signIn("Ann"), ""); });
    run([] { std::thread([] { EXPECT_TRUE(corvane::currentAccount()); }).join(); });
}

TEST_F(AccountSdkTest, EachSessionIsNewAndKnownByTheLoginThatBeganIt)
{
    const QString id = sdk.generateConfirmId();
    EXPECT_EQ(signIn("Ann", support::Password, true, {{"confirmId", id}}), "");
    EXPECT_EQ(sdk.query("login.params.confirmId", {}), id);
    const QString session = corvane::currentAccount()->sessionInfo().sessionId;
    sdk.logout({});
    EXPECT_EQ(sdk.query("login.params.confirmId", "none"), "none");
    EXPECT_EQ(signIn("Ann", support::Password, false), "");
    EXPECT_EQ(sdk.query("login.params.confirmId", "none"), "none");
    EXPECT_NE(corvane::currentAccount()->sessionInfo().sessionId, session);
}

TEST_F(AccountSdkTest, TheSettingsNameTheUserBeforeAnybodyIsNotified)
{
    QStringList users;
    QObject::connect(&sdk, &KAccountSdkProxy::currentAccountChanged, &sdk,
                     [&] { users << corvane::cloudUserId(); });
    ASSERT_EQ(signIn("Ann"), "");
    const QString ann = corvane::currentAccount()->userId();
    EXPECT_TRUE(changeAccount({{"kind", 3}, {"companyId", "34"}}));
    EXPECT_EQ(corvane::cloudCompanyId(), "34");
    sdk.logout({});
    EXPECT_THAT(users, ElementsAre(ann, QString()));
}

// A program that has opened too many files mustn't sign everybody out.
TEST_F(AccountSdkTest, AFileThatCantBeOpenedIsntDamaged)
{
    ASSERT_EQ(signIn("Ann"), "");
    struct rlimit limit;
    ::getrlimit(RLIMIT_NOFILE, &limit);
    const int lock = ::open("/dev/null", O_RDONLY | O_CLOEXEC);
    ::close(lock);
    const rlimit few{rlim_t(lock) + 1, limit.rlim_max}; // enough for the file's lock
    ::setrlimit(RLIMIT_NOFILE, &few);
    sdk.logout({});
    ::setrlimit(RLIMIT_NOFILE, &limit);
    EXPECT_EQ(QFileInfo(accountsFile()).dir().entryList({"accounts.json.damaged-*"}), QStringList());
    EXPECT_TRUE(sdk.logout({}));
}

TEST_F(AccountSdkTest, ASignInThatCantBeStoredChangesNothing)
{
    const QString id = sdk.generateConfirmId();
    ASSERT_EQ(signIn("Ann", support::Password, true, {{"confirmId", id}}), "");
    ASSERT_TRUE(QFile::rename(accountsFile(), accountsFile() + ".old") && QDir().mkpath(accountsFile()));
    EXPECT_NE(signIn("Bob", support::Password, true), "");
    EXPECT_EQ(sdk.query("login.params.confirmId", {}), id);
}

TEST_F(AccountSdkTest, AFullDiskIsNamedInTheDialogAndInTheLog)
{
    ASSERT_EQ(signIn("Ann"), "");
    ASSERT_TRUE(changeAccount({{"companyName", QString(100'000, 'x')}}));
    const support::FullDisk disk(100'000); // enough for the log
    EXPECT_THAT(signIn("Bob").toStdString(), HasSubstr("The account couldn't be saved: "));
    EXPECT_FALSE(sdk.logout({}));
    EXPECT_THAT(support::loggedLines(), Contains(HasSubstr("can't write the accounts: ")).Times(2));
}

TEST_F(AccountSdkTest, ADamagedFileKeepsNobodyFromSigningIn)
{
    for (const char* damage : {"", "{\"accounts\": "}) {
        sdk.uninit();
        ASSERT_TRUE(platform::writeWholeFile(accountsFile(), QByteArray(damage)));
        sdk.init();
        EXPECT_EQ(signIn("Ann"), "") << damage;
    }
    EXPECT_EQ(QFileInfo(accountsFile()).dir().entryList({"accounts.json.damaged-*"}).size(), 2);
    EXPECT_THAT(support::loggedLines(), Contains(HasSubstr("accounts.json, it has another name now")));
}

// Another program can replace the damaged file while this one reads it.
TEST_F(AccountSdkTest, AFileThatIsReadableAgainSignsNobodyOut)
{
    ASSERT_EQ(signIn("Ann"), "");
    sdk.uninit();
    const QByteArray accounts = support::contentOf(accountsFile());
    const QByteArray pipe = QFile::encodeName(accountsFile());
    ASSERT_TRUE(QFile::remove(accountsFile()) && ::mkfifo(pipe, 0600) == 0);
    std::thread otherProgram([&] {
        const int writer = ::open(pipe, O_WRONLY | O_CLOEXEC); // waits for the reader
        EXPECT_TRUE(platform::writeWholeFile(accountsFile(), accounts));
        ::close(writer);
    });
    sdk.init();
    otherProgram.join();
    EXPECT_TRUE(corvane::currentAccount());
}

TEST_F(AccountSdkTest, SecretsAreNeitherLoggedNorReadableForOthers)
{
    ASSERT_EQ(signIn("Ann"), "");
    const std::string session = corvane::currentAccount()->sessionInfo().sessionId.toStdString();
    struct stat state;
    ASSERT_EQ(::stat(QFile::encodeName(accountsFile()), &state), 0);
    EXPECT_EQ(state.st_mode & 0777, 0600u);
    EXPECT_THAT(support::contentOf(accountsFile()).toStdString(),
                Not(HasSubstr(support::Password.toStdString())));

    const std::vector<std::string> lines = support::loggedLines();
    ASSERT_FALSE(lines.empty());
    for (const std::string& line : lines) {
        EXPECT_THAT(line, Not(HasSubstr(session)));
        EXPECT_THAT(line, Not(HasSubstr(support::Password.toStdString())));
    }
}

TEST_F(AccountSdkTest, PrivilegesCanBeChangedAndAskedFor)
{
    EXPECT_FALSE(changeAccount({{"kind", 2}})) << "nobody is signed in";
    ASSERT_EQ(signIn("Ann"), "");
    QStringList news;
    const QObject test;
    QObject::connect(&sdk, &KAccountSdkProxy::privilegeInfoChangedWithDetail, &test,
                     [&](const auto& privileges) { news << privileges.first().id; });
    QObject::connect(&sdk, &KAccountSdkProxy::companyInfoChanged, &test, [&] { news << "company"; });
    const QDateTime end(QDate(2030, 1, 2), QTime(3, 4), Qt::UTC);
    const QVariantMap check{{"amount", 10}, {"used", 2}, {"end", end}};
    EXPECT_TRUE(
        changeAccount({{"kind", 3}, {"companyId", "34"}, {"privileges", QVariantMap{{"doc_check", check}}}}));
    EXPECT_THAT(news, ElementsAre(QString("company"), QString("doc_check")));
    EXPECT_FALSE(changeAccount({{"kind", 4}}));

    IAccount& account = *corvane::currentAccount();
    EXPECT_TRUE(account.isCompanyAccount());
    EXPECT_EQ(account.kind(), 3);
    QStringList found;
    const auto answer = [&](QObject* context, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& privileges) {
        EXPECT_EQ(context, &application);
        found = privileges.keys();
        EXPECT_EQ(privileges["doc_check"].consumed, 2);
        EXPECT_EQ(privileges["doc_check"].expireTime, end);
    };
    EXPECT_EQ(account.privilegeService()->getPrivilegeInfo({"doc_check", "other"}, &application, answer), 0);
    EXPECT_TRUE(found.isEmpty()) << "the caller goes on first";
    EXPECT_TRUE(waitFor([&] { return !found.isEmpty(); }));
    EXPECT_THAT(found, ElementsAre(QString("doc_check")));
}

// Runs one program of the suite, and a second one in a forked process, whose exit code is its result.
class Program : public support::HostTest
{
public:
    static bool waitUntilSignedIn(bool isSignedIn)
    {
        return waitFor([=] { return (corvane::currentAccount() != nullptr) == isSignedIn; });
    }

private:
    void TestBody() override {}
};

TEST(AccountsOfTwoPrograms, EachFollowsTheOther)
{
    const pid_t other = support::inProcess([] {
        const Program program;
        const bool hasFollowed = Program::waitUntilSignedIn(true) && corvane::accountSdk()->logout({});
        std::_Exit(hasFollowed ? 0 : 1);
    });
    const Program program;
    EXPECT_EQ(signIn("Ann"), "");
    EXPECT_TRUE(Program::waitUntilSignedIn(false));
    EXPECT_EQ(support::wait(other), 0);
}

} // namespace
