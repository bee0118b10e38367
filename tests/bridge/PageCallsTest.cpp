/*
 * Checks how calls from pages reach native methods and how the answers return. A page's JSON
 * request is queued, its name is split into a name space and a function, the rules decide whether
 * the page's site may call it, and the result is passed to the callback in a script. The fake view
 * records these scripts and lets a test change the page between call and answer. Bound objects,
 * tested near the end, answer at once instead. Further tests cover trusted addresses, waiting for
 * the user, logging, handler lookup and JSON conversion.
 */
#include "core/KCCPluginsSettings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "services/domains/appconfig/kappconfig.h"
#include "support/HostTest.h"
#include "support/LoggedLines.h"
#include "support/PageUser.h"
#include "support/ShippedSkin.h"
#include "ui/draw/DesignPixels.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/dispatch/PageTurns.h"
#include "web/containers/KxWebViewContainer.h"

#include <QDir>
#include <QImage>
#include <QPointer>
#include <QTimer>

#include <json/json.h>

#include <optional>

namespace {

using ::testing::Contains;
using ::testing::Each;
using ::testing::HasSubstr;
using ::testing::Not;

// Stands for a foreign site. A view starts with it, so a call has no special rights unless a test
// changes the page or the security level.
constexpr char Site[] = "https://site.example/page";

// A view without a browser engine, which records the scripts that it should run.
class View : public KxWebViewContainer
{
public:
    View()
        : KxWebViewContainer(nullptr, KxWebViewImplementationType(3), "test", KxWebViewJsApi_None, "")
    {}
    void executeJavaScript(const QString& script) override { scripts << script; }
    QUrl getMainFrameLoadedUrl() override { return page; }
    QString getAppID() override { return "test"; }

    // Tests change this to let the view move to another page while a call is under way.
    QUrl page{Site};
    QStringList scripts;
};

// Its slots are the functions that pages call by name. Each receives the request and writes its
// answer to m_result.
class Handler : public KxWebViewJSApiHandler
{
    Q_OBJECT
public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

    QPointer<QObject> closed;
    KxWebViewJSContext kept;

public Q_SLOTS:
    void echo(KxWebViewJSContext& context) { context.m_result["result"] = text(context); }
    void asked(KxWebViewJSContext& context) { context.m_result["result"] = "allowed"; }
    void silent(KxWebViewJSContext& context)
    {
        // Without "loud" among the parameters, this turns off the answer that is otherwise sent
        // when a method returns.
        context.setDefaultPublishResult(parseContextArgs(context, true).contains("loud"));
    }
    // The copy lets the test publish an answer long after the method has returned.
    void later(KxWebViewJSContext& context) { kept = context; }
    void close(KxWebViewJSContext&) { delete closed; }
    void own(KxWebViewJSContext& context) { context.m_result["result"] = "secret"; }
    // Serves names that have no slot of their own, once the property of the same name is set on
    // the handler. The name that was asked for is in the context's "method" property.
    void dispatchMethod(KxWebViewJSContext& context)
    {
        context.m_result["result"] = context.property("method").toString().toStdString();
    }

private:
    static std::string text(const KxWebViewJSContext& context)
    {
        return context.getMap("params")["text"].toString().toStdString();
    }
};

class OwnObject : public KxWebViewAsynJSObject
{
    Q_OBJECT
public:
    using KxWebViewAsynJSObject::KxWebViewAsynJSObject;

public Q_SLOTS:
    void count(KxWebViewJSContext& context) { context.m_result["result"] = "counted"; }
    void erase(KxWebViewJSContext& context) { context.m_result["result"] = "erased"; }
};

// The list names the functions that other sites may call. "own" is left out and thus stays
// reserved for trusted pages, "asked" needs the user's consent, and "any" has a rule but no slot.
const corvane::PageNamespace testNamespace("common.test", corvane::createHandler<Handler>,
                                           {{"echo"},
                                            {"silent"},
                                            {"later"},
                                            {"close"},
                                            {"any"},
                                            {"asked", corvane::PageCondition::Asked, nullptr, "May %1?"}});
// Without a list of rules, no function of this name space is open to other sites.
const corvane::PageNamespace closedNamespace("common.closed", corvane::createHandler<Handler>);

class PageCallsTest : public support::HostTest
{
protected:
    // Calls are posted as events, so none of them runs before this. It returns once no call is
    // pausing any more.
    static void runCalls()
    {
        QCoreApplication::sendPostedEvents();
        // On a slow machine, the calls of other sites' pages can have to pause.
        while (corvane::PageTurns::instance()->isPausing())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    // Expects that nothing is answered during the call itself, then runs the queue. The method may
    // have deleted the view, in which case the result is empty.
    QStringList answers(const QByteArray& request)
    {
        view->scripts.clear();
        object->fromJSAsynCall(QString::fromUtf8(request));
        EXPECT_TRUE(view->scripts.isEmpty());
        runCalls();
        return view ? view->scripts : QStringList();
    }
    // Returns the handler by its name space, which ends with a dot.
    Handler* handler() { return static_cast<Handler*>(object->findHandler("common.test.").second); }

    QPointer<View> view = new View;
    // The first argument is the parent, so the object is deleted together with the view.
    KxWebViewAsynJSObject* object = new KxWebViewAsynJSObject(view, view);

    ~PageCallsTest() override { delete view; }
};

} // namespace

TEST_F(PageCallsTest, CallsMethodsAndReturnsResultsToCallbacks)
{
    // Each request is paired with a part of the expected script, or null if there must be none. In
    // the first, the spaces around the method are dropped and the result is escaped twice, once as
    // JSON and once as a string in the script. The callback's name becomes part of the script, so
    // "a(1);b" and a name with a line break get no answer. Requests that aren't objects name no
    // callback to answer.
    const std::pair<const char*, const char*> calls[] = {
        {R"({"method": " common.test.echo ", "params": {"text": "it's \"a\\b\"\n"}, "callback": "a.$b"})",
         R"js(a.$b("{\"callstatus\":\"ok\",\"result\":\"it's \\\"a\\\\b\\\"\\n\"}"))js"},
        {R"({"method": "common.test.silent", "callback": "a"})", nullptr},
        {R"({"method": "common.test.silent", "params": {"loud": 1}, "callback": "a"})", "ok"},
        {R"({"method": "common.test.echo"})", nullptr},
        {R"({"method": "common.test", "callback": "a"})", "the method doesn't exist"},
        {R"({"method": "common.test.a.b", "callback": "a"})", "the method doesn't exist"},
        {R"({"method": "common.test.deleteLater", "callback": "a"})", "the method doesn't exist"},
        {R"({"method": "  ", "callback": "a"})", "method is empty"},
        {R"({"method": "getOemString", "params": {}, "callback": "a"})", "key is empty"},
        {R"({"method": "common.test.echo", "callback": "a(1);b"})", nullptr},
        {R"({"method": "common.test.echo", "callback": "a\n"})", nullptr},
        {"[]", nullptr},
        {"5", nullptr},
        {"{", nullptr},
    };
    for (const auto& [request, answer] : calls) {
        const QStringList scripts = answers(request);
        EXPECT_EQ(scripts.size(), answer ? 1 : 0) << request;
        EXPECT_TRUE(!answer || scripts.value(0).contains(answer))
            << request << qPrintable(scripts.join("\n"));
    }
    // "any" has no slot, so it now reaches dispatchMethod(), which returns the name.
    handler()->setProperty("dispatchMethod", true);
    EXPECT_TRUE(answers(R"({"method": "common.test.any", "callback": "a"})").value(0).contains("any"));

    object->fromJSAsynCallBase64(QByteArray(R"({"callback":"a"})").toBase64());
    view->scripts.clear();
    runCalls();
    const QByteArray error = R"({"callstatus":"error","errormsg":"method is empty"})";
    // A request in Base64 gets its answer in Base64 too.
    EXPECT_EQ(view->scripts, QStringList("a(\"" + error.toBase64() + "\")"));
}

TEST_F(PageCallsTest, AMethodMayCloseItsPage)
{
    const QPointer<Handler> closing = handler();
    // The method deletes the view, and with it the object and the handler whose slot is still
    // running. After the slot returns, the dispatcher must not touch any of them.
    closing->closed = view;
    EXPECT_EQ(answers(R"({"method": "common.test.close", "callback": "a"})"), QStringList());
    EXPECT_FALSE(view || closing);

    View other;
    QPointer<KxWebViewAsynJSObject> gone = new KxWebViewAsynJSObject(nullptr, &other);
    // Here the object deletes itself while its view lives on, so checking the view alone wouldn't
    // be enough.
    static_cast<Handler*>(gone->findHandler("common.test.").second)->closed = gone;
    gone->fromJSAsynCall(R"({"method": "common.test.close", "callback": "a"})");
    QCoreApplication::sendPostedEvents();
    EXPECT_FALSE(gone);
}

TEST_F(PageCallsTest, ALateAnswerIsForTheSiteThatAsked)
{
    EXPECT_EQ(answers(R"({"method": "common.test.later", "callback": "a"})"), QStringList());
    KxWebViewJSContext answer = handler()->kept;
    answer.m_result["result"] = 1;
    // A site is the scheme, host and port. 443 is the default port of https, so the first address
    // is the same site despite its other path, while http or another host isn't.
    const std::pair<const char*, int> pages[] = {{"https://site.example:443/next?a#b", 1},
                                                 {"http://site.example/page", 0},
                                                 {"https://other.example/page", 0},
                                                 {"", 0}};
    for (const auto& [page, count] : pages) {
        view->scripts.clear();
        view->page = QUrl(page);
        object->publishResult(answer);
        EXPECT_EQ(view->scripts.size(), count) << page;
    }
}

TEST_F(PageCallsTest, TrustsOnlyTheSuitesPagesByDefault)
{
    const QByteArray request = R"({"method": "common.test.own", "callback": "a"})";
    const QByteArray closed =
        R"({"method": "common.closed.echo", "params": {"text": "secret"}, "callback": "a"})";
    for (const QByteArray& denied : {request, closed})
        EXPECT_TRUE(answers(denied).value(0).contains("permission denied.")) << denied.constData();
    // Pages of the suite's own scheme may call functions that have no rule, in both name spaces.
    view->page = QUrl("mavapp://home");
    EXPECT_TRUE(answers(request).value(0).contains("secret"));
    EXPECT_TRUE(answers(closed).value(0).contains("secret"));

    // A page's call isn't answered if a trusted page has replaced it meanwhile.
    view->page = QUrl(Site);
    object->fromJSAsynCall(request);
    // The page changes after the call was queued but before it runs. Neither the rights nor the
    // answer may pass to the new page.
    view->page = QUrl("mavapp://home");
    view->scripts.clear();
    QCoreApplication::sendPostedEvents();
    EXPECT_EQ(view->scripts, QStringList());
    // The level follows the page that is shown now, so it is the highest although the earlier call
    // got no answer.
    EXPECT_EQ(object->getSecurityLevel(), KxWebViewSecurity_Own);

    view->page = QUrl(Site);
    // A level that is set explicitly opens the functions to a foreign page as well.
    object->setSecurityLevel(KxWebViewSecurity_Own);
    EXPECT_TRUE(answers(request).value(0).contains("secret"));
}

TEST_F(PageCallsTest, OtherSitesCallTheFunctionsOfAnObjectThatHaveARule)
{
    object = new OwnObject(view, view);
    // The rules cover the object's own functions. "own" is listed here, but common.closed.own
    // belongs to a name space with its own rules and is still denied.
    object->setPageRules({{"count"}, {"own"}});
    const std::pair<const char*, const char*> calls[] = {
        {"count", "counted"}, {"erase", "permission denied."}, {"common.closed.own", "permission denied."}};
    for (const auto& [function, answer] : calls)
        EXPECT_TRUE(answers(QByteArray(R"({"callback": "a", "method": ")") + function + "\"}")
                        .value(0)
                        .contains(answer))
            << function;
}

TEST_F(PageCallsTest, CallsWaitWhileTheUserIsAskedSomethingElse)
{
    View other;
    auto* const others = new KxWebViewAsynJSObject(&other, &other);
    view->page = QUrl("https://one.example/");
    other.page = QUrl("https://two.example/");
    const QString request = R"({"method": "common.test.asked", "callback": "a"})";
    std::optional<support::AnsweringUser> user;
    QTimer reading; // the user answers when all pages have asked
    // The user is created while a question is open and no call is pausing any more, and then stays
    // to answer the later question too.
    reading.callOnTimeout([&] {
        if (!user && QApplication::activeModalWidget() && !corvane::PageTurns::instance()->isPausing())
            user.emplace(QMessageBox::YesRole);
    });
    reading.start(10);
    object->fromJSAsynCall(request);
    constexpr int MostKept = 10;
    // Twelve calls arrive while the other site's question is open. Ten of them may wait and the
    // last two are refused, which gives 10 and 2 below.
    for (int i = 0; i < MostKept + 2; ++i)
        others->fromJSAsynCall(request);
    EXPECT_TRUE(waitFor([&] { return other.scripts.size() == MostKept + 2; }));
    EXPECT_EQ(view->scripts.filter("allowed").size(), 1);
    EXPECT_EQ(other.scripts.filter("allowed").size(), MostKept);
    EXPECT_EQ(other.scripts.filter("permission denied.").size(), 2);
    // There is one question for each site: the ten waiting calls share a single answer.
    EXPECT_EQ(user->questions.size(), 2);
}

TEST_F(PageCallsTest, FilesOfOtherMachinesAndPagesWithoutASiteAreForeign)
{
    const QString page = krt::dirs::diviveData() + "/page.html";
    EXPECT_TRUE(corvane::isTrustedPage(QUrl::fromLocalFile(page)));
    EXPECT_TRUE(corvane::isTrustedPage(QUrl("qrc:/pages/index.html")));
    // Files that the suite stores for others aren't trusted.
    for (const char* const kept : {"backup/letter.html", "templates/a.html", "TempUploadData/a.html"})
        EXPECT_FALSE(corvane::isTrustedPage(QUrl::fromLocalFile(krt::dirs::diviveData() + '/' + kept)))
            << kept;
    // Files in the configured backup folder come from others, so a page in it is foreign. The home
    // folder as a setting must not take away the trust in the suite's own pages.
    const std::pair<QString, bool> folders[] = {{QDir::homePath(), true},
                                                {krt::dirs::diviveData() + "/x", false}};
    for (const auto& [folder, isTrusted] : folders) {
        krt::KCommonSettings().setValue("BackupPath", folder);
        EXPECT_EQ(corvane::isTrustedPage(QUrl::fromLocalFile(krt::dirs::diviveData() + "/x/page.html")),
                  isTrusted)
            << qPrintable(folder);
    }
    const QString icon = QUrl::fromLocalFile(kappconfig::getGeneralCachePath() + "/appicon/a.svg").toString();
    for (const QString& foreign :
         {"file://host" + page, icon, QString("about:blank"), QString("data:,a"), QString()})
        EXPECT_FALSE(corvane::isTrustedPage(QUrl(foreign))) << qPrintable(foreign);
}

TEST_F(PageCallsTest, DevelopersOfPagesHearOfCallsWithoutParameters)
{
    const QByteArray request = R"({"method": "common.test.silent"})";
    EXPECT_EQ(answers(request), QStringList());
    // The same request that was silent before now yields a script with a warning. section() drops
    // what precedes the first quote, so just the message and the end of the script are compared.
    handler()->enableJsAlert(true);
    EXPECT_EQ(answers(request).value(0).section('"', 1),
              "Call method common.test.silent warning."
              "Please put parameters into the \\\"params\\\" object.\");}());");
}

TEST_F(PageCallsTest, TimesAreLoggedWithoutTheSessionInTheAddress)
{
    KCCPluginsSettings settings;
    settings.beginGroup("officespace");
    settings.setValue("recordjsapiperf", true);
    // The address carries a session id. The log must contain the call's name and its comma, but
    // the secret in no line.
    view->page = QUrl(QString(Site) + "?sid=secret");
    answers(R"({"method": "common.test.silent"})");
    const std::vector<std::string> lines = support::loggedLines();
    EXPECT_THAT(lines, Contains(HasSubstr("common.test.silent,")));
    EXPECT_THAT(lines, Each(Not(HasSubstr("secret"))));
}

TEST_F(PageCallsTest, TheLongestNameFindsTheHandler)
{
    KxWebViewJSApiHandler root(nullptr, nullptr);
    const QPointer<KxWebViewJSApiHandler> outer = new KxWebViewJSApiHandler(nullptr, nullptr);
    const QPointer<KxWebViewJSApiHandler> inner = new KxWebViewJSApiHandler(nullptr, nullptr);
    root.setHandler("a.b", outer);
    root.setHandler("a.b.c", inner);
    root.setHandler("again", outer);
    // Setting the same handler again must not delete it as if it were being replaced.
    root.setHandler("again", outer);
    // Both "a.b" and "a.b.c" fit this name, and the longer one wins. What follows it is the
    // function.
    EXPECT_EQ(root.findHandler("a.b.c.d").second, inner);
    EXPECT_EQ(root.findHandler("a.b.e"), qMakePair(QString("a.b"), outer.data()));
    // A name space must be followed by a dot and a function, start at the first character, and
    // match whole parts: "a.bc.d" isn't in "a.b".
    for (const char* name : {"a.b", ".a.b.c", "a.bc.d"})
        EXPECT_FALSE(root.findHandler(name).second) << name;

    auto* const next = new KxWebViewJSApiHandler(nullptr, nullptr);
    // Replacing a handler deletes the old one. Its other name, "a.b", must disappear as well, or
    // it would lead to a deleted object.
    root.setHandler("again", next);
    EXPECT_FALSE(outer);
    EXPECT_FALSE(root.findHandler("a.b.e").second);
    EXPECT_EQ(root.findHandler("again.x").second, next);
}

TEST_F(PageCallsTest, IconsAreAsLargeAsAPageMayWant)
{
    const support::ShippedSkin skin;
    KxWebViewJSContext context;
    ASSERT_TRUE(context.parse(R"({"params": {"fileName": "a.PDF", "iconSize": 100000}})"));
    object->getOnlineFileIconData(context);
    const QString icon = QString::fromStdString(context.m_result["icon"].asString());
    const QImage image = QImage::fromData(QByteArray::fromBase64(icon.section(',', 1).toLatin1()), "PNG");
    // The wanted size of 100000 is limited to 512, which is then scaled like other sizes of the
    // design.
    EXPECT_EQ(image.width(), scaled(512));
}

TEST_F(PageCallsTest, RequestsAreReadWhateverTheyAre)
{
    KxWebViewJSContext context;
    EXPECT_TRUE(context.isResultBase64());
    // Valid JSON is accepted even if it isn't an object; reading from it then gives the default or
    // something empty.
    for (const char* text : {"5", "[]", "null", "{}"}) {
        EXPECT_TRUE(context.parse(text));
        EXPECT_EQ(context.getValue("a", 5), 5);
        EXPECT_TRUE(context.getMap("a").isEmpty() && context.getArray("a").isEmpty());
        EXPECT_TRUE(context.convertToMap().isEmpty() && context.getJsonValue("a").isEmpty());
    }
    EXPECT_TRUE(context.parse(R"({"method": "a.b", "params": {"k": 1}, "id": [7], "none": null})"));
    // The method isn't among the entries, while "none" is kept although its value is null.
    // getValue() below treats that null as missing.
    EXPECT_EQ(context.convertToMap().keys(), QStringList({"id", "none", "params"}));
    EXPECT_TRUE(context.getMap("id").isEmpty() && context.getArray("params").isEmpty());
    EXPECT_EQ(context.getValue("none", 5), 5);
    EXPECT_TRUE(context.parse("[]") && context.parse("m", "cb", {{"k", "v"}}));
    EXPECT_EQ(context.getValue("k", 0), "v");

    const KxWebViewJSContext copy = context;
    // A result that is written after copying must not appear in the copy, so the two don't share
    // it.
    context.m_result["a"] = 1;
    EXPECT_TRUE(copy.m_result.isNull());
}

namespace {

class BoundObject : public KxWebViewJSObject
{
    Q_OBJECT
public:
    using KxWebViewJSObject::KxWebViewJSObject;

    int calls = 0;
    std::function<void()> wait;

public Q_SLOTS:
    void count(KxWebViewJSContext&) { ++calls; }
    void ask(KxWebViewJSContext&) { wait(); }
};

} // namespace

TEST_F(PageCallsTest, ABoundObjectAnswersAtOnceAndAlways)
{
    BoundObject bound(nullptr, view);
    bound.fromJSAsynCall(R"({"method": "count", "callback": "a"})");
    bound.fromJSAsynCallBase64(QByteArray(R"({"callback": "a"})").toBase64());
    // Unlike the queued calls above, a bound object doesn't trim the name, so the leading space
    // makes it unknown.
    bound.fromJSAsynCall(R"({"method": " count", "callback": "a"})");
    // Without a callback the method still runs, but no script is recorded.
    bound.fromJSAsynCall(R"({"method": "count"})");
    EXPECT_EQ(view->scripts,
              QStringList({R"(a({"callstatus":"ok"}))",
                           R"(a({"callstatus":"error","errormsg":"input json missing 'method' field"}))",
                           R"(a({"callstatus":"error","errormsg":"the method doesn't exist or the params )"
                           R"(doesn't match"}))"}));
    delete view;
    bound.fromJSAsynCall(R"({"method": "count", "callback": "a"})");
    // The method ran for the first request, for the one without a callback and for the one after
    // the view was deleted. That last call must do without a view to answer to.
    EXPECT_EQ(bound.calls, 3);
}

TEST_F(PageCallsTest, ABoundObjectTellsNoOtherSiteWhatAPageAsked)
{
    BoundObject bound(nullptr, view);
    // The page changes while the method is running, so the answer would reach another site and is
    // dropped.
    bound.wait = [this] { view->page = QUrl("https://other.example/page"); };
    bound.fromJSAsynCall(R"({"method": "ask", "callback": "a"})");
    EXPECT_EQ(view->scripts, QStringList());
}

TEST(ConvertJsonHelper, WritesCompactTextAndNoBytes)
{
    using namespace ConvertJsonHelper;
    EXPECT_EQ(variantMapSerialize({}), "null");
    // Bytes have no form in JSON and become null, whereas a null string becomes an empty one.
    EXPECT_EQ(variantMapSerialize({{"a", QVariantList{QVariantMap{{"b", 1.5}}, QByteArray("x"), QString()}}}),
              R"({"a":[{"b":1.5},null,""]})");
    // Each element is followed by a semicolon, the last one included.
    EXPECT_EQ(convertVariantToString(QVariantList{1, "a", true, QVariantMap{{"b", 1}}}),
              R"(1;a;true;{"b":1};)");
    EXPECT_EQ(convertVariantToString(QByteArray("x")), "");
    // 3,000,000,000 exceeds the largest 32-bit int, 2,147,483,647, so it must pass through as a
    // 64-bit number.
    EXPECT_EQ(jsonToVariant(variantToJson(3000000000LL)), QVariant(3000000000LL));
    EXPECT_EQ(jsonToVariant(Json::Value()), QVariant(QString("")));
    EXPECT_TRUE(jsonObjectToVariantMap(Json::Value(5)).isEmpty());
}

#include "PageCallsTest.moc"
