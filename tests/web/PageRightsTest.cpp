/*
 * Runs scripts in a loaded page and checks what the Application object gives them and when the
 * user is asked first. The PageRights fixture starts the script service, opens a page with the
 * script interface enabled and passes its User object along, so that questions to the user end up
 * there. A test sets how that User answers, calls functions through run() and compares the
 * returned texts and the number of questions. The tests share this User, whose list of questions
 * grows during a test, so the expected counts are totals.
 */
#include "CoreTest.h"

#include "support/PageUser.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/JSValueSlot.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IKJSLocalHandler.h"

#include <QCoreApplication>

namespace {

// Replies to questions in place of the user.
class User : public IKJSLocalHandler
{
public:
    // Notes the question and answers it at once with isWilling, so no real dialog blocks the test.
    bool ShowMessageBox(const JSContextEnv&, const QString& text, KJCMessageBoxType type, bool) override
    {
        EXPECT_EQ(type, KJCMessageBox_Question);
        questions << text;
        return isWilling;
    }
    bool PostJSCoreEvent(const JSCoreEventArgs&) override { return false; }
    QIcon* GetDevWindowIcon() override { return nullptr; }
    bool GetIsComponent() override { return false; }
    bool InMainThread() override { return true; }
    bool OnExecuteFinish() override { return false; }

    bool isWilling = true;
    QStringList questions;
};

class PageRights : public CoreTest
{
protected:
    PageRights()
    {
        // The service has to run before the page is opened, because the page's scripts call into
        // it.
        corvane::InitJSCoreService();
        JSApiBrowserSettings settings;
        settings.isJsApiEnabled = true;
        client = open(page("/rights", "<title>Rights</title>"), settings, nullptr, nullptr, &user,
                      corvane::getDefaultBrowsersGroup("rights"));
        EXPECT_TRUE(waitFor([&] { return client->loaded.size() == 1; }));
    }
    QString run(const QString& script) { return evaluate(*client, script); }
    void go(const QString& url)
    {
        // Without this, the entry of the previous page would satisfy the wait before the new page
        // has loaded.
        client->loaded.clear();
        client->browser->GetMainFrame()->LoadURL(url);
        EXPECT_TRUE(waitFor([&] { return client->loaded.size() == 1; }));
    }

    User user;
    kbase::xo_comptr<kbase::KComObject<ListeningClient>> client;
};

} // namespace

TEST_F(PageRights, TheUserIsAskedOnceForEachSiteAndRight)
{
    const QString pid = QString::number(QCoreApplication::applicationPid());
    EXPECT_EQ(run("Application.Env.GetPID()"), pid);
    EXPECT_EQ(run("Application.Env.GetPID()"), pid);
    // Two calls, one question: the user's consent is remembered.
    ASSERT_EQ(user.questions.size(), 1);
    EXPECT_TRUE(user.questions[0].startsWith("This page wants to use")) << qPrintable(user.questions[0]);

    const QString here = client->browser->GetMainFrame()->GetURL();
    user.isWilling = false;
    // The same server under another host name counts as another site, so its right is asked for
    // anew. The refusal is remembered too, which makes two questions for four calls.
    go(QString(here).replace("localhost", "127.0.0.1"));
    const QString refused = "Error: This page may not use Application.Env.GetPID";
    EXPECT_EQ(run("Application.Env.GetPID()"), refused);
    EXPECT_EQ(run("Application.Env.GetPID()"), refused);
    EXPECT_EQ(user.questions.size(), 2);
    // Back on the first site the earlier consent still holds, although the user would now refuse.
    go(here + "?again");
    EXPECT_EQ(run("Application.Env.GetPID()"), pid);
    EXPECT_EQ(user.questions.size(), 2);
    QWidget& view = *corvane::GetBrowserHandle(client->browser.get());
    // Uses up the questions that this view may still ask, until mayAskUser() returns false.
    while (corvane::mayAskUser(&view))
        ;
    EXPECT_TRUE(run("Application.PluginStorage.getItem('a')").startsWith("Error: "));
    EXPECT_EQ(user.questions.size(), 2) << "the page has asked too often";
    // A click lets the page ask again. The three storage functions share one right, so the first
    // refusal also covers the other two and the count goes from 2 to 3.
    support::click(view, here);
    for (const QString function : {"getItem", "removeItem", "key"})
        EXPECT_TRUE(run("Application.PluginStorage." + function + "('a')").startsWith("Error: "));
    EXPECT_EQ(user.questions.size(), 3);
}

TEST_F(PageRights, ProvidesFoldersAndStorageToPages)
{
    // Has to be set before the script reads it. The path comes back with slashes in place of the
    // backslashes.
    qputenv("APPDATA", "C:\\Users\\me");
    EXPECT_EQ(run("Application.Env.GetAppDataPath()"), "C:/Users/me");
    for (const QString name : {"TempPath", "RootPath", "HomePath", "ProgramFilesPath", "ProgramDataPath",
                               "DesktopPath", "DownloadPath"})
        EXPECT_EQ(run("Application.Env.Get" + name + "()[0]"), "/") << qPrintable(name);
    EXPECT_GT(run("Application.Env.GetDesktopDpi()").toInt(), 0);

    run("Application.PluginStorage.setItem('key', [1, {a: 'b'}])");
    EXPECT_EQ(run("JSON.stringify(Application.PluginStorage.getItem('key'))"), "[1,{\"a\":\"b\"}]");
    EXPECT_EQ(run("Application.PluginStorage.length"), "1");

    EXPECT_EQ(run("Application.Arg2Json('{\"a\": [1, \"\\u00e4\"]}').a[1]"), "ä");
    // An array, broken JSON, a number and a missing argument: none of them is the text of an
    // object, so the result is undefined.
    for (const QString text : {"'[1]'", "'{'", "5", ""})
        EXPECT_EQ(run("Application.Arg2Json(" + text + ")"), "undefined") << qPrintable(text);
}

TEST_F(PageRights, AScriptHandsAValueToTheCodeThatWaitsForIt)
{
    JSValueSlot slot;
    const QString call = "Application.WebJS2Variant(%1, %2)";
    // The token is accepted as a string here and as a number below.
    EXPECT_EQ(run(call.arg("'" + slot.token() + "'", "'text'")), "true");
    EXPECT_EQ(KJSVariant(slot.value()).ChangeType(VT_BSTR), S_OK);
    EXPECT_EQ(fromBSTR(slot.value().string), "text");
    EXPECT_EQ(run(call.arg(slot.token(), "-7")), "true");
    EXPECT_EQ(slot.value().int32, -7);
    // An object can't be handed over this way. The call still returns true, but the slot keeps its
    // earlier value of -7.
    EXPECT_EQ(run(call.arg(slot.token(), "{}")), "true");
    EXPECT_EQ(slot.value().int32, -7);
    // None of these names a waiting slot, so the call returns undefined and not true.
    for (const QString token : {"0", "'x'", "null", "{}"})
        EXPECT_EQ(run(call.arg(token, "1")), "undefined") << qPrintable(token);
}
