/*
 * Drives the object through which web pages call native functions, mostly against a local test
 * server. A call travels as Base64 of a JSON text; the answer goes to the page's function got(),
 * which writes it into the title, where the test polls for it and parses it. A page has to be
 * loaded before anything is asked, because the page supplies got(). What a page may see or do
 * depends on its site and on the security level of its object, so many tests ask the same question
 * before and after changing one of these.
 */
#include "WebViewTest.h"
#include "support/Files.h"
#include "support/SignIn.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/values/KxLocalStorage.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"
#include "web/containers/commonjsapi/KxCommonJsApiHelper.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryDir>

#include <atomic>
#include <future>

namespace {

class PageObject : public KCommonNoBase64CallJsApi
{
public:
    using KCommonNoBase64CallJsApi::KCommonNoBase64CallJsApi;
    using KxCommonJsApi::onCallBackToJs;
    // Each object has its own temporary folder, which is deleted with it, so no test finds texts
    // that another one stored.
    QString getLocalStoragePath() override { return m_folder.filePath("storage.db"); }

private:
    QTemporaryDir m_folder;
};

// Tests with a page whose title is the last answer that it got.
class CommonPageObjectTest : public WebViewTest
{
protected:
    struct Shown
    {
        explicit Shown(QWidget* parent)
            : view(parent, KxWebView_Cef, "test", KxWebViewJsApi_None, "")
            , object(new PageObject(&view))
        {
            // Pages can read this name: the first test expects it from external.objectName.
            object->setObjectName("object");
            object->init();
            object->jsConnect();
        }
        // Members are constructed in the order of their declaration, and the object needs the
        // address of a constructed view.
        KxWebViewContainer view;
        PageObject* object;
    };

    // Shows a page under a new numbered path and returns once its title is "ready", which means
    // that got() exists. The extra script runs right after got() in the same element and can
    // therefore use it.
    void load(Shown& shown, const QByteArray& script = {})
    {
        // atob() yields one character per byte, so got() has to rebuild UTF-8: the bytes C3 A9
        // become "%C3%A9" through escape(), and decodeURIComponent() turns that into one letter.
        shown.view.createBrowser(
            page("/object" + QString::number(++m_pages),
                 "<title>ready</title><script>"
                 "function got(text) { document.title = decodeURIComponent(escape(atob(text))) }" +
                     script + "</script>"));
        EXPECT_TRUE(waitFor([&] { return shown.view.title() == "ready"; }));
    }
    // Returns the call as the page sends it.
    static QByteArray text(const QString& method, const QJsonObject& parameters)
    {
        return QJsonDocument({{"method", method}, {"params", parameters}, {"callback", "got"}})
            .toJson(QJsonDocument::Compact);
    }
    // Sends one call and returns the whole answer, or an empty object if the title is no JSON
    // object. Calls must not overlap, because any change of the title is taken for the answer to
    // this one.
    QJsonObject ask(Shown& shown, const QString& method, QJsonObject parameters = {})
    {
        shown.view.executeJavaScript("document.title = 'waiting'");
        // Without this wait, the title left by the former answer would end the wait below at once.
        EXPECT_TRUE(waitFor([&] { return shown.view.title() == "waiting"; }));
        shown.object->jsAsynCall(text(method, parameters).toBase64());
        EXPECT_TRUE(waitFor([&] { return shown.view.title() != "waiting"; })) << qPrintable(method);
        return QJsonDocument::fromJson(shown.view.title().toUtf8()).object();
    }
    // An answer without a result gives a null value, which is why some tests compare with
    // QJsonValue().
    QJsonValue result(Shown& shown, const QString& method, QJsonObject parameters = {})
    {
        return ask(shown, method, parameters)["result"];
    }

private:
    int m_pages = 0;
};

} // namespace

TEST_F(CommonPageObjectTest, PagesCanCallButGetNoIdentifiers)
{
    Shown shown(&window);
    load(shown);
    shown.view.executeJavaScript(
        "external.jsAsynCall(btoa(JSON.stringify({method: 'getDevVersion', callback: "
        "'show'}))); function show(text) { document.title = external.objectName + "
        "JSON.parse(atob(text)).result + external.appInfo.platform + external.appInfo.guid }");
    // The title is put together from "object", the result "1", the platform "win" and "undefined",
    // as the page sees no guid.
    EXPECT_TRUE(waitFor([&] { return shown.view.title() == "object1winundefined"; }))
        << qPrintable(shown.view.title());

    EXPECT_FALSE(result(shown, "getAppInfo").toObject().contains("hdid"));
    // The level takes effect for the page that is already shown, without loading it again.
    shown.object->setSecurityLevel(KxWebViewSecurity_Own);
    EXPECT_TRUE(result(shown, "getAppInfo").toObject().contains("hdid"));
}

TEST_F(CommonPageObjectTest, APageKeepsTextsAndHasThemEncoded)
{
    Shown shown(&window);
    load(shown);
    EXPECT_EQ(result(shown, "getC64CodecEncodeData", {{"data", "abc"}}),
              (QJsonObject{{"callstatus", "ok"}, {"value", "X9sO"}}));
    EXPECT_EQ(result(shown, "getC64CodecEncodeData"), (QJsonObject{{"callstatus", "error"}}));
    // This sends the text without waiting for an answer; only the localStorageGet that follows
    // shows what was kept.
    const auto store = [&](const QString& value) {
        shown.object->jsAsynCall(
            text("localStorageSet", {{"key", "k"}, {"val", value}, {"stamp", "s"}}).toBase64());
    };
    store("first");
    store("second");
    store(""); // leaves the stored value unchanged
    // The text was stored under "k" and is found under "K", so case doesn't matter, and the answer
    // repeats the key as it was asked for.
    EXPECT_EQ(result(shown, "localStorageGet", {{"key", "K"}}),
              (QJsonObject{{"key", "K"}, {"stamp", "s"}, {"value", "second"}}));
    // 6 << 20 is 6291456 characters. A text of that length is refused, and the former value stays.
    store(QString(6 << 20, 'a'));
    EXPECT_EQ(result(shown, "localStorageGet", {{"key", "K"}}).toObject()["value"], "second")
        << "a page could fill the disk";
}

TEST_F(CommonPageObjectTest, RequestsHaveOnlyThePagesHeadersAndCookies)
{
    local.on("POST", "/form", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"n": 1})", "application/json", {{"Set-Cookie", "c=server; Path=/"}}};
    });
    Shown shown(&window);
    load(shown);
    const QString url = local.url("/form", "http");
    const QJsonObject data{{"b", "2&3"}, {"a", "%20"}};
    const QJsonObject answer{
        {"data", QJsonObject{{"n", 1}}}, {"error_code", "SUCCESS"}, {"network_error_code", 0}};
    QJsonObject request{
        {"url", url}, {"callback", "got"}, {"data", data}, {"header", QJsonObject{{"X-Mine", "yes"}}}};
    EXPECT_EQ(result(shown, "httpPost", request), answer);
    request["cookie"] = QJsonObject{{"c", "page"}};
    EXPECT_EQ(result(shown, "httpPost", request), answer);
    request["cookie"] = QJsonObject{{"c", ""}};
    EXPECT_EQ(result(shown, "httpPost", request), answer);
    // The server sets c=server with every answer, but what the page passes takes precedence:
    // "page" replaces that value, and an empty value leaves the cookie out altogether.
    const QByteArray cookies[] = {"", "c=page", ""};
    const std::vector<servers::Request> received = local.requests("/form");
    // The loop uses one index for both lists, so the test has to stop here if their lengths
    // differ.
    ASSERT_EQ(received.size(), std::size(cookies));
    for (std::size_t index = 0; index < received.size(); ++index) {
        // QJsonObject sorts its keys, so a precedes b although it was given last. The "&" within a
        // value is escaped as %26, while the "%20" is passed on as it is.
        EXPECT_EQ(received[index].body, "a=%20&b=2%263");
        EXPECT_EQ(received[index].headers["x-mine"], "yes");
        EXPECT_EQ(received[index].headers["cookie"], cookies[index]);
    }

    const QJsonObject refused{{"error_code", "INVALID_PARAM_VALUE"}, {"network_error_code", 0}};
    EXPECT_EQ(
        result(shown, "httpGet", {{"url", "file:///etc/hostname"}, {"type", "text"}, {"callback", "got"}}),
        refused);
    // A line break within a value would begin another header line, here "c: d", so the call is
    // refused for headers and cookies alike.
    for (const char* place : {"header", "cookie"})
        EXPECT_EQ(result(shown, "httpGet",
                         {{"url", url}, {"callback", "got"}, {place, QJsonObject{{"a", "b\r\nc: d"}}}}),
                  refused);
    // The count is still that of the three posts, so the refused calls never got to the server.
    EXPECT_EQ(local.requests("/form").size(), std::size(cookies));
}

TEST_F(CommonPageObjectTest, AnotherSitesPageHasNoneOfWhatIsKeptForThePage)
{
    local.on("GET", "/who", "", [](const servers::Request&) { return servers::Answer{200, "{}"}; });
    Shown shown(&window);
    load(shown);
    QJsonObject request{
        {"url", local.url("/who", "http")}, {"callback", "got"}, {"cookie", QJsonObject{{"sid", "1"}}}};
    result(shown, "httpGet", request);
    // The second request names no cookie, so the "sid=1" expected below must have been kept from
    // the first.
    request.remove("cookie");
    result(shown, "httpGet", request);
    EXPECT_EQ(local.requests("/who").back().headers["cookie"], "sid=1");
    // The shown page becomes the main page before it reads a property of the view. After the move
    // to the other site, the same read gives nothing.
    shown.object->setMainPage(shown.view.getMainFrameLoadedUrl());
    shown.view.setProperty("order", 7);
    shown.object->jsAsynCall(text("localStorageSet", {{"key", "k"}, {"val", "v"}}).toBase64());
    EXPECT_EQ(result(shown, "getWebViewProperty", {{"key", "order"}}), 7);
    EXPECT_EQ(result(shown, "localStorageGet", {{"key", "k"}}).toObject()["value"], "v");
    // No value is ever set. The waiting handlers are released when the promise is destroyed at the
    // end of the test, since that makes its shared state ready too.
    std::promise<void> mayAnswer;
    local.on("GET", "/silent", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "", ""};
    });
    // These checks have no timeout.
    for (int i = 0; i < 250; ++i)
        shown.object->jsAsynCall(
            text("checkNetworkUrl", {{"url", local.url("/silent", "http")}, {"callback", "none"}})
                .toBase64());
    shown.view.loadURL(shown.view.getMainFrameLoadedUrl().toString().replace("localhost", "127.0.0.1"));
    ASSERT_TRUE(waitFor([&] {
        return shown.view.title() == "ready" && shown.view.getMainFrameLoadedUrl().host() == "127.0.0.1";
    }));
    // The checks of the former page are still unanswered here, and yet the new page's requests
    // have to get through.
    result(shown, "httpGet", request);
    EXPECT_EQ(local.requests("/who").back().headers["cookie"], "");
    EXPECT_EQ(result(shown, "checkNetworkUrl", request), true);
    EXPECT_EQ(result(shown, "getWebViewProperty", {{"key", "order"}}), QJsonValue());
    // The new site isn't cut off from properties as such: it can read back the one that it has set
    // itself.
    shown.object->jsAsynCall(text("setWebViewProperty", {{"key", "own"}, {"value", 8}}).toBase64());
    EXPECT_EQ(result(shown, "getWebViewProperty", {{"key", "own"}}), 8);
    EXPECT_EQ(result(shown, "localStorageGet", {{"key", "k"}}).toObject()["value"].toString(), "");
    // Even as the main page, the site gets nothing once the page is marked as redirected from the
    // suite's own address.
    shown.object->setMainPage(shown.view.getMainFrameLoadedUrl());
    shown.object->setRedirectedPage(QUrl("qrc:/account.html"));
    EXPECT_EQ(result(shown, "getWebViewProperty", {{"key", "order"}}), QJsonValue())
        << "a site would get the data of the suite's page to which it redirects";
}

TEST_F(CommonPageObjectTest, APageHearsWhenAServerIsSilentOrGone)
{
    std::promise<void> mayAnswer;
    // All requests wait for the same shared future, so a single set_value() releases those that
    // wait and lets later ones pass at once.
    local.on("GET", "/silent", "", [&, wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "", ""};
    });
    Shown shown(&window);
    load(shown);
    const QString silent = local.url("/silent", "http");
    EXPECT_EQ(result(shown, "httpGet", {{"url", silent}, {"timeout", 50}}).toObject()["error_code"],
              "NETWORK_TIMEOUT");
    EXPECT_EQ(result(shown, "checkNetworkUrl", {{"url", silent}, {"timeout", 50}}), false);
    mayAnswer.set_value();
    EXPECT_EQ(result(shown, "checkNetworkUrl", {{"url", silent}, {"callback", "got"}}), true);
    EXPECT_EQ(local.requests("/silent").back().headers["accept-encoding"], "identity");
    const QString missing = local.url("/missing", "http");
    EXPECT_EQ(result(shown, "checkNetworkUrl", {{"url", missing}, {"callback", "got"}}), false);
    // The missing address counts as reachable under the other host name, so the answer there says
    // nothing about whether the path exists.
    const QString inside = QString(missing).replace("localhost", "127.0.0.1");
    EXPECT_EQ(result(shown, "checkNetworkUrl", {{"url", inside}, {"callback", "got"}}), true)
        << "the page mustn't learn what another site has";
    // The reply has to be one whole JSON text: an empty one, a second object or trailing markup is
    // refused. A trailing comment and bytes that aren't UTF-8 are accepted.
    const std::pair<const char*, const char*> replies[] = {{"", "INVALID_JSON"},
                                                           {"{} {}", "INVALID_JSON"},
                                                           {"{}<html>", "INVALID_JSON"},
                                                           {"{\"a\": \"\xc4\xe3\"} // GBK", "SUCCESS"}};
    for (const auto& [reply, outcome] : replies) {
        local.on("GET", "/json", "", [text = QByteArray(reply)](const servers::Request&) {
            return servers::Answer{200, text};
        });
        EXPECT_EQ(result(shown, "httpGet", {{"url", local.url("/json", "http")}, {"callback", "got"}})
                      .toObject()["error_code"],
                  outcome)
            << reply;
    }
    // Nothing should listen on port 1, so the connection itself fails instead of running into a
    // timeout.
    EXPECT_EQ(result(shown, "httpGet", {{"url", "http://127.0.0.1:1/"}, {"callback", "got"}})
                  .toObject()["error_code"],
              "NETWORK_ERROR");
}

TEST_F(CommonPageObjectTest, ALateAnswerDoesntReachTheNextPagesFunctionOfTheSameName)
{
    // Returns what the next page gets if it is loaded some time after the call.
    const auto nextPageGets = [&](const QString& method, int milliseconds) {
        std::promise<void> mayAnswer;
        // The handler sets this on a thread of the server while the test polls it, hence the
        // atomic type.
        std::atomic_bool isAsked = false;
        local.on("GET", "/invoices", "", [&](const servers::Request&) {
            isAsked = true;
            // get_future() works only once per promise, so a round must send just one request to
            // this path.
            mayAnswer.get_future().wait();
            return servers::Answer{200, "{\"name\": \"invoices\"}"};
        });
        local.on("GET", "/letters", "", [](const servers::Request&) {
            return servers::Answer{200, "{\"name\": \"letters\"}"};
        });
        const auto request = [&](const QString& path) {
            return text(method, {{"url", local.url(path, "http")},
                                 {"type", method == "httpGet" ? "json" : "get"},
                                 {"callback", "got"}})
                .toBase64();
        };
        Shown shown(&window);
        shown.object->initHandlers();
        load(shown);
        shown.object->jsAsynCall(request("/invoices"));
        QElapsedTimer sinceCall;
        sinceCall.start();
        // Waiting for isAsked makes sure that the request is under way before the page is left;
        // otherwise there would be no late answer to test.
        EXPECT_TRUE(waitFor([&] { return isAsked && sinceCall.hasExpired(milliseconds); }));
        // This got() has the same name but appends to the title, so an answer meant for the former
        // page would remain visible beside the expected one.
        shown.view.loadURL(QUrl(page("/next", "<title>next</title><script>"
                                              "const got = text => document.title += atob(text)</script>")));
        EXPECT_TRUE(waitFor([&] { return shown.view.title() == "next"; }));
        // The held answer is released only now that the next page is shown, and before that page
        // makes its own call.
        mayAnswer.set_value();
        shown.object->jsAsynCall(request("/letters"));
        EXPECT_TRUE(waitFor([&] { return shown.view.title().contains("letters"); }));
        return shown.view.title();
    };
    for (const QString method : {"httpGet", "common.network.httpRequest"}) {
        // On a busy computer, an answer needs longer to the page, which counts as the page's age.
        int milliseconds = 100;
        // The waits are 100, 400, 1600, 6400 and 25600 ms. If the last one fails too, the value
        // becomes 102400 and the check below reports it.
        while (nextPageGets(method, milliseconds).contains("invoices") && milliseconds < 30000)
            milliseconds *= 4;
        EXPECT_LT(milliseconds, 30000) << qPrintable(method);
    }
}

TEST_F(CommonPageObjectTest, OnlyTheSuitesOwnPagesHandleTheAccount)
{
    // signIn() returns an empty string on success, so a failure shows its text here.
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString session = corvane::currentAccount()->sessionInfo().sessionId;
    Shown shown(&window);
    // The page passes notices about the account on to got(), so ask() can read them from the title
    // like answers.
    load(shown, "function userStateChanged(text) { got(text) }");
    for (const char* method : {"login", "logout", "getUserInfoCookie", "openLumioUnifyPayDlg"})
        EXPECT_EQ(ask(shown, method, {{"url", "u"}})["errormsg"], "permission denied.") << method;
    // The refused logout must not have signed the account out.
    EXPECT_TRUE(corvane::currentAccount());
    // The call itself is permitted to any page, but the session id is left empty here and filled
    // in at the higher level below.
    EXPECT_EQ(result(shown, "checkUserLogin").toObject()["sid"], "");
    QJsonObject information = result(shown, "getUserLoginInfo").toObject();
    EXPECT_EQ(information["nickName"], "Ann");
    EXPECT_FALSE(information.contains("sid"));

    shown.object->setSecurityLevel(KxWebViewSecurity_Own);
    EXPECT_EQ(result(shown, "checkUserLogin").toObject()["sid"], session);
    EXPECT_EQ(result(shown, "getUserLoginInfo").toObject()["sid"], session);
    EXPECT_EQ(result(shown, "logout").toObject(),
              (QJsonObject{{"logined", false}, {"sid", ""}, {"userid", ""}}));
}

TEST_F(CommonPageObjectTest, TheFilesOfOneFolderShareTheirTextsAndCookies)
{
    const QTemporaryDir folder;
    const QTemporaryDir other;
    Shown shown(&window);
    load(shown);
    const QByteArray html =
        "<title>ready</title><script>function got(text) { document.title = atob(text) }</script>";
    local.on("GET", "/who", "", [](const servers::Request&) {
        return servers::Answer{200, "{}", "", {{"Set-Cookie", "sid=1; Path=/"}}};
    });
    // Earlier versions stored the texts of each file separately.
    const QByteArray name = "file:" + folder.filePath("index.html").toUtf8();
    corvane::KxLocalStorage former;
    former.init(shown.object->getLocalStoragePath() + '-' +
                QCryptographicHash::hash(name, QCryptographicHash::Sha1).toHex());
    ASSERT_TRUE(former.webStorageAdd("k", "former", ""));
    former.unInit();
    QStringList values;
    QList<QByteArray> cookies;
    // The order matters: the first file takes over the former text and then stores "v", the second
    // one in the same folder reads that "v", and the file in the other folder finds nothing. The
    // cookie sid=1 spreads in the same way.
    for (const QString& path :
         {folder.filePath("index.html"), folder.filePath("settings.html"), other.filePath("a.html")}) {
        const QUrl page = QUrl::fromLocalFile(support::writeFile(path, html));
        shown.view.loadURL(page);
        ASSERT_TRUE(waitFor(
            [&] { return shown.view.title() == "ready" && shown.view.getMainFrameLoadedUrl() == page; }));
        values << result(shown, "localStorageGet", {{"key", "k"}}).toObject()["value"].toString();
        shown.object->jsAsynCall(text("localStorageSet", {{"key", "k"}, {"val", "v"}}).toBase64());
        // Waiting for the answer ensures that the server has recorded this request before its
        // cookie header is read.
        result(shown, "httpGet", {{"url", local.url("/who", "http")}, {"callback", "got"}});
        cookies << local.requests("/who").back().headers["cookie"];
    }
    EXPECT_EQ(values, QStringList({"former", "v", ""}));
    EXPECT_EQ(cookies, QList<QByteArray>({"", "sid=1", ""}));
}

TEST_F(CommonPageObjectTest, PagesOfACompatibleViewHearWhoSignsIn)
{
    KxWebViewContainer view(&window, KxWebView_Compatible, "test", KxWebViewJsApi_None, "");
    // The object is declared after the view and so is destroyed before it. Unlike in Shown,
    // jsConnect() isn't called; the page only has to be notified.
    PageObject object(&view);
    view.createBrowser(page("/hears", "<title>ready</title><script>"
                                      "function userStateChanged() { document.title = 'heard' }</script>"));
    ASSERT_TRUE(waitFor([&] { return view.title() == "ready"; }));
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_TRUE(waitFor([&] { return view.title() == "heard"; }));
}

// The address that is still loading may redirect to another site.
TEST_F(CommonPageObjectTest, NoPageIsToldWhoHasSignedInBeforeItCame)
{
    std::promise<void> mayCome;
    local.on("GET", "/slow", "", [wait = mayCome.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200,
                               "<title>ready</title><script>userStateChanged = text => document.title = text"
                               "</script>",
                               "text/html"};
    });
    Shown shown(&window);
    shown.object->setSecurityLevel(KxWebViewSecurity_Own);
    shown.view.createBrowser(local.url("/slow", "http"));
    // The sign-in has to happen while the server holds the request, when the address is known but
    // no page has come from it.
    EXPECT_TRUE(waitFor([&] { return !local.requests("/slow").empty(); }));
    ASSERT_EQ(support::signIn("Ann"), "");
    mayCome.set_value();
    EXPECT_TRUE(waitFor([&] { return !shown.view.title().isEmpty(); }));
    // The mark is added by a later script. A notice delivered before it would have replaced
    // "ready", so "ready!" shows that the page was told nothing.
    shown.view.executeJavaScript("document.title += '!'");
    EXPECT_TRUE(waitFor([&] { return shown.view.title().endsWith('!'); }));
    EXPECT_EQ(shown.view.title(), "ready!");
}

TEST_F(CommonPageObjectTest, PagesCanCallOnlyFunctionsMadeForThem)
{
    struct Pages : corvane::KxCommonJsApiHelper
    {
    } pages;
    Shown sender(&window);
    Shown receiver(&window);
    load(sender);
    // The receiver offers got() in three forms: as a plain function, as a bound copy and as a
    // member of an object.
    load(receiver, "const bound = got.bind(null); window.object = {got}");
    pages.addApi(sender.object);
    pages.addApi(receiver.object);
    const auto broadcast = [&](const char* function, const char* text) {
        KxWebViewJSContext context;
        // Both texts are inserted into the JSON without escaping, so they must contain no double
        // quotes or backslashes.
        context.parse(QString(R"({"msgProc": "%1", "msgProcArgs": "%2"})").arg(function, text));
        pages.boardcastCustomMessage(sender.object, context);
    };
    const auto waitForTitle = [&](const char* title) {
        EXPECT_TRUE(waitFor([&] { return receiver.view.title() == title; })) << title;
    };
    broadcast("got", "made");
    waitForTitle("made");
    // From a page at the default level, neither the built-in eval nor a dotted path may be called,
    // while the page's own bound function may.
    broadcast("eval", "document.title = 'stolen'");
    broadcast("object.got", "stolen");
    broadcast("bound", "bound");
    waitForTitle("bound");
    // A message goes to the other pages only, so the sender's title is unchanged.
    EXPECT_EQ(sender.view.title(), "ready");
    // Raising the level of the sender, not of the receiver, is what opens the dotted path.
    sender.object->setSecurityLevel(KxWebViewSecurity_Own);
    broadcast("object.got", "own");
    waitForTitle("own");
}
