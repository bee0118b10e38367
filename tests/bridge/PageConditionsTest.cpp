#include "web/bridge/dispatch/PageConditions.h"

#include "platform/WholeFile.h"
#include "support/HostTest.h"
#include "support/Input.h"
#include "support/LoggedLines.h"
#include "support/PageUser.h"
#include "web/bridge/dispatch/ChosenPaths.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageQuestion.h"
#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"
#include "web/containers/commonjsapi/KLumioCommonCefWebWidgetJsApi.h"
#include "web/containers/webdialogs/KxLumioUnifyPayJsApi.h"

#include <QDialog>
#include <QDir>
#include <QElapsedTimer>
#include <QMainWindow>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTimer>

namespace {

class PageConditionsTest : public support::HostTest
{
protected:
    bool mayCall(const QString& function, const QVariantMap& parameters, const QUrl& page = site)
    {
        return corvane::mayStrangerCall({function, parameters, page, &view, &chosen});
    }

    static inline const QUrl site{"https://user:secret@site.example/page?session=1#here"};
    QWidget view;
    ChosenPaths chosen;
};

} // namespace

TEST_F(PageConditionsTest, EveryRuleIsForAFunctionThatThereIs)
{
    KxWebViewAsynJSObject object(nullptr, nullptr);
    const QMetaObject* const dialogs[] = {&KCommonNoBase64CallJsApi::staticMetaObject,
                                          &KLumioCommonCefWebWidgetJsApi::staticMetaObject,
                                          &KxLumioUnifyPayJsApi::staticMetaObject};
    for (const corvane::PageRule& rule : corvane::pageRules()) {
        KxWebViewJSContext context;
        const QString function = rule.function;
        const QByteArray slot = function.toLatin1() + "(KxWebViewJSContext&)";
        EXPECT_TRUE(function == "link" || function == "otherLink" || function == "folder" ||
                    function.startsWith("Application.") || object.handleMethod(function, context, false) ||
                    std::any_of(std::begin(dialogs), std::end(dialogs),
                                [&](const QMetaObject* type) { return type->indexOfSlot(slot) >= 0; }))
            << rule.function;
    }
}

TEST_F(PageConditionsTest, PagesOfOtherSitesNeedWhatTheFunctionsRuleSays)
{
    enum Outcome { Never, AfterAClick, Always };
    const auto url = [](const char* address) { return QVariantMap{{"url", address}}; };
    const auto path = [](const char* name) { return QVariantMap{{"path", name}}; };
    const auto names = [](int count) {
        return QVariantMap{{"icons", QVariantList(QVector<QVariant>(count, "a").toList())}};
    };
    const auto copies = [](const char* type) {
        return QVariantMap{{"dataArray", QVariantList{QVariantMap{{"type", type}, {"data", "a"}}}}};
    };
    chosen.add(site, ChosenPaths::Reading, {"/home/a letter"});
    chosen.add(site, ChosenPaths::WritingInside, {"/home/folder"});
    chosen.add(QUrl("https://other.example"), ChosenPaths::Reading, {"/home/another"});

    const struct
    {
        const char* function;
        QVariantMap parameters;
        Outcome outcome;
    } calls[] = {
        {"common.skin.isDarkSkin", {}, Always},
        {"common.network.disableGlobalInfoCollect", {}, Always},
        {"common.util.isNewAndHasNoRule", {}, Never},
        {"common.account.getAccountListInfo", {}, Never},
        {"common.account.getUserVipInfo", {}, Never},
        {"common.configcenter.value", {}, Never},
        {"common.orrin.openOrRinInfoDialog", {}, Never},
        {"common.util.changeRoamingMode", {}, Never},
        {"common.util.getSmbiosInfo", {}, Never},
        {"common.vekcloud.showFileShareDlg", {}, Never},
        {"showWebDebugger", {}, Never},

        {"common.util.openUrl", url("https://a.example/"), AfterAClick},
        {"common.util.openUrl", url("mailto:a@a.example?subject=attachments"), AfterAClick},
        {"common.util.openUrl", url("mailto:a@a.example?%61ttach=/etc/passwd"), Never},
        {"common.util.openUrl", url("mailto:a@a.example?subject=a,attachment='/etc/passwd'"), Never},
        {"common.util.openUrl", url("mavzarn:////type=mavlaunch&cmd=a"), Never},
        {"navigateOnNewWindow", url("file:///etc/passwd"), Never},
        {"link", url("mavvek://type=open&fileid=7&doctype=a"), Always},
        {"link", url("mavvek://fileid=7&%54ype=mavlaunch"), Never},
        {"link", url("mavzarn:////type=open"), Never},
        {"common.util.innerOpenUrl", url("https://a.example/"), AfterAClick},
        {"common.util.innerOpenUrl", url("mavapp://home"), Never},
        {"common.util.openZarnUrl", url("https://a.example/"), AfterAClick},
        {"common.util.createWebWidget", {{"url", "https://a"}, {"startupurl", "file:///a"}}, Never},
        {"common.util.openLumioPage", {{"params", url("file:///a")}}, Never},
        {"common.util.createDocumentFromType", {{"extraParam", url("https://a.example/")}}, AfterAClick},
        {"common.util.createDocumentFromType",
         {{"extraParam", QVariantMap{{"any", QVariantList{" mavzarn:////cmd=a"}}}}},
         Never},
        {"Application.ShowDialog", {}, AfterAClick},
        {"common.copilotCertification.showProtocolWidget", {}, AfterAClick},

        {"common.opensdk.call", url("sdk://account/login"), AfterAClick},
        {"common.opensdk.call", url("sdk://pay/purchase"), AfterAClick},
        {"common.opensdk.call", url("sdk://pay/onUpdateVipInfo"), Never},
        {"common.opensdk.authorize", {{"redirect_uri", "https://a.example"}}, Never},
        {"common.opensdk.authorize", {{"redirect_uri", "https://site.example%40a.example"}}, Never},
        {"common.opensdk.authorize",
         {{"redirect_uri", "https://site.example"}, {"redirect%5furi", "https://a.example"}},
         Never},

        {"common.util.runApp", {{"appId", "a"}}, AfterAClick},
        {"common.util.runApp", {{"appId", "a"}, {"arguments", url("a")}}, Never},
        {"common.vekoffice.screenShot", {}, AfterAClick},
        {"common.vekoffice.screenShot", path("/home"), Never},
        {"common.webview.setClipboardData", copies("text/plain"), AfterAClick},
        {"common.webview.setClipboardData", copies("x-special/gnome-copied-files"), Never},
        {"common.webview.setFullScreen", {{"fullScreen", true}}, AfterAClick},
        {"common.webview.setFullScreen", {{"fullScreen", false}}, Always},

        {"common.util.openLocalPath", path("/home/a letter"), Always},
        {"common.util.isFileExist", path("/home/folder/../folder/a"), Always},
        {"common.util.isFileExist", path("/home/folder/../other"), Never},
        {"common.util.openLocalPath", path("/home/another"), Never},
        {"common.skin.getSkinIconPathInfo", names(250), Always},
        {"common.skin.getSkinIconPathInfo", names(251), Never},
        {"common.util.uploadToTumbo", path("/home/folder/a"), Never},
        {"common.util.createDesktopShortCut", {{"shortCutName", "a"}, {"argument", "a /b"}}, Never},
        {"common.util.deleteDesktopShortCut", {{"shortCutName", "a"}}, Never},
    };
    for (const auto& [function, parameters, outcome] : calls)
        EXPECT_EQ(mayCall(function, parameters), outcome == Always) << function;
    for (const auto& [function, parameters, outcome] : calls) {
        support::click(view, site);
        EXPECT_EQ(mayCall(function, parameters), outcome != Never) << function;
    }

    support::click(view, QUrl("https://other.example/link"));
    EXPECT_FALSE(mayCall("common.util.openUrl", url("https://a.example/"))) << "the click led here";
    support::click(view, site);
    int windows = 0;
    while (windows < 100 && mayCall("common.util.openUrl", url("https://a.example/")))
        ++windows;
    EXPECT_EQ(windows, 10);

    int openings = 0;
    for (int i = 0; i < 99; ++i)
        openings += mayCall("common.util.openLocalPath", path("/home/a letter"));
    EXPECT_EQ(openings, 0) << "the user hasn't clicked since";
    support::click(view, site);
    for (int i = 0; i < 99; ++i)
        openings += mayCall("common.util.openLocalPath", path("/home/a letter"));
    EXPECT_EQ(openings, 3);

    support::click(view, site);
    view.show();
    QWidget other;
    QDialog sheet(&other);
    sheet.setWindowModality(Qt::WindowModal);
    sheet.show();
    EXPECT_TRUE(mayCall("Application.ShowDialog", {})) << "the sheet blocks only its own window";
    QDialog question;
    question.setModal(true);
    question.show();
    EXPECT_FALSE(mayCall("Application.ShowDialog", {})) << "it could cover the question";
}

TEST_F(PageConditionsTest, PagesOfOtherSitesHandleMainWindowsOnlyAfterAClick)
{
    const auto mayCall = [](const char* function, QWidget& page) {
        return corvane::mayStrangerCall({function, {}, site, &page});
    };
    QMainWindow main;
    QWidget inner(&main);
    QDialog dialog(&main);
    const std::pair<const char*, bool> functions[] = {{"common.webview.close", true},
                                                      {"common.webview.resize", true},
                                                      {"common.webview.hide", false},
                                                      {"common.util.regHeartbeatMonitor", false}};
    for (const auto& [function, isAllowedAfterClick] : functions) {
        EXPECT_TRUE(mayCall(function, view)) << function << " in the program's only window";
        EXPECT_TRUE(mayCall(function, dialog)) << function;
        inner.setProperty("userTime", QVariant());
        EXPECT_FALSE(mayCall(function, inner)) << function;
        support::click(inner, site);
        EXPECT_EQ(mayCall(function, inner), isAllowedAfterClick) << function;
    }
}

TEST_F(PageConditionsTest, LinksLeadToNoFileThatTheUserHasNotChosen)
{
    const QTemporaryDir folder;
    const QDir home(folder.path());
    ASSERT_TRUE(home.mkpath("letters") && home.mkpath("private/inner"));
    for (const char* const name : {"letters/a", "private/a"})
        ASSERT_TRUE(platform::writeWholeFile(home.filePath(name), QByteArray(name)));
    ASSERT_TRUE(QFile::link(home.filePath("private/inner"), home.filePath("letters/link")));
    chosen.add(site, ChosenPaths::Reading, {home.filePath("letters/a")});
    EXPECT_TRUE(chosen.mayRead(site, home.filePath("letters/../letters/a")));
    EXPECT_FALSE(chosen.mayRead(site, home.filePath("letters/link/../a"))) << "the system opens private/a";

    // A page can also put a file into a chosen folder and open it.
    const QString program = home.filePath("letters/program");
    ASSERT_TRUE(platform::writeWholeFile(program, QByteArray("MZ\0", 3)));
    chosen.add(site, ChosenPaths::WritingInside, {home.filePath("letters")});
    EXPECT_TRUE(mayCall("common.util.openLocalPath", {{"path", home.filePath("letters/a")}}));
    EXPECT_FALSE(mayCall("common.util.openLocalPath", {{"path", program}}));
    EXPECT_TRUE(chosen.mayWrite(site, home.filePath("letters/new/letter")));
    for (const char* const name : {"letters/.gitconfig", "letters/new/../.config/git/config"})
        EXPECT_FALSE(chosen.mayWrite(site, home.filePath(name))) << name;
    chosen.add(site, ChosenPaths::WritingInside, {home.filePath("letters/.hidden")});
    EXPECT_TRUE(chosen.mayWrite(site, home.filePath("letters/.hidden/letter")));
}

TEST_F(PageConditionsTest, TheUserIsAskedOnceForEachSiteAndWish)
{
    const QVariantMap signOut{{"url", "sdk://account/logout"}};
    const QUrl other("https://other.example:8443/");
    const auto signsOut = [&](const QUrl& page) { return mayCall("common.opensdk.call", signOut, page); };
    {
        support::AnsweringUser willing(QMessageBox::YesRole);
        EXPECT_TRUE(signsOut(site));
        EXPECT_TRUE(signsOut(site));
        EXPECT_EQ(
            willing.questions,
            QStringList("https://site.example wants to sign you out of all programs. Do you allow this?"));
    }
    support::AnsweringUser unwilling(QMessageBox::NoRole);
    EXPECT_FALSE(signsOut(other));
    EXPECT_FALSE(signsOut(other));
    EXPECT_TRUE(signsOut(site));
    EXPECT_FALSE(
        mayCall("common.opensdk.authorize", {{"redirect_uri", "https%3A%2F%2Fsite.example%2Fback"}}));
    EXPECT_EQ(unwilling.questions.size(), 2);
    EXPECT_TRUE(unwilling.questions.value(0).startsWith("https://other.example:8443 wants"));
    EXPECT_FALSE(signsOut(QUrl("https://site.example." + QString(63, 'a') + ".evil.example/")));
    EXPECT_TRUE(unwilling.questions.value(2).startsWith("…aaa")) << "the end names the owner";

    for (int i = 0; i < 10; ++i)
        EXPECT_FALSE(signsOut(QUrl(QStringLiteral("https://a%1.example/").arg(i))));
    EXPECT_EQ(unwilling.questions.size(), 9) << "no page asks without end, whatever site it goes on to";
    support::click(view, site);
    EXPECT_FALSE(signsOut(QUrl("https://b.example/")));
    EXPECT_EQ(unwilling.questions.size(), 10);
}

TEST_F(PageConditionsTest, NobodyAnswersAQuestionWhileTyping)
{
    corvane::PageQuestion question("title", "<b>text</b>", nullptr);
    const QPushButton* const yes = question.addButton(QMessageBox::Yes);
    question.setDefaultButton(QMessageBox::Yes);
    question.show();
    EXPECT_TRUE(question.windowFlags() & Qt::WindowStaysOnTopHint) << "no window of the page covers it";
    QElapsedTimer sinceKey;
    QTimer::singleShot(300, &question, [&] {
        support::press(&question, Qt::Key_Space);
        sinceKey.start();
    });
    EXPECT_TRUE(waitFor([&] { return yes->isEnabled(); }));
    EXPECT_GE(sinceKey.elapsed(), 400);
    EXPECT_TRUE(yes->isDefault());
}

TEST_F(PageConditionsTest, TheLogNamesFunctionAndSiteWithoutSecrets)
{
    mayCall("common.file.open", {{"path", "/etc/passwd"}});
    const std::vector<std::string> lines = support::loggedLines();
    ASSERT_FALSE(lines.empty());
    const QString line = QString::fromStdString(lines.back());
    EXPECT_TRUE(line.contains("refused common.file.open to the page https://site.example/page"))
        << qPrintable(line);
    EXPECT_FALSE(line.contains("secret") || line.contains("session")) << qPrintable(line);
}
