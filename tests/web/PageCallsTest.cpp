/*
 * Tests the calls between pages and the program in both directions, with real pages in a browser.
 * Pages send text through cefQuery to a QueryHandler, or use native objects such as Sample, which
 * describe their members by number and then get reads, writes and calls with that number. In the
 * other direction, a Listener keeps functions that a page passes, and the core calls them until
 * the page is gone. Scripts run through run(), which opens the page on first use, so namespaces
 * that the page should find at its start must be registered before that. Several pages also tamper
 * with built-in functions to show that calls survive it and stay hidden.
 */
#include "CoreTest.h"

#include "web/bridge/jscore/KJCExtentionObjBase.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/KJSONValue.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSClassEvents.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

#include <QPointer>
#include <QTimer>

#include <future>

namespace {

// The text of a request selects the outcome, so a script decides how it is answered: "wait" stays
// open, "fail" fails, "unknown" is declined, and other text is echoed. For example "x" gives "x!",
// and a persistent "a" gives "a 1" and "a 2".
class QueryHandler : public IJSApiCefMessageRouterBrowserSideHandler
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefMessageRouterBrowserSideHandler>(this, identifier, object);
    }
    bool OnQuery(IJSApiCefBrowser*, IJSApiCefFrame*, qint64 id, const QString& request, bool isPersistent,
                 const Callback& callback) override
    {
        if (request == "wait")
            waiting << id;
        else if (request == "fail")
            callback.failure(7, "no \"luck\"\n");
        else if (request == "unknown")
            return false;
        else
            callback.success(request + (isPersistent ? " 1" : "!"));
        // A second answer is possible only here, since an ordinary query is finished by its first.
        if (isPersistent)
            callback.success(request + " 2");
        return true;
    }
    void OnQueryCanceled(IJSApiCefBrowser*, IJSApiCefFrame*, qint64 id) override { canceled << id; }

    // Numbers in order of arrival. Cancelling doesn't remove them, so tests can compare both
    // lists.
    QList<qint64> waiting;
    QList<qint64> canceled;
};

class PageCallsTest : public CoreTest
{
protected:
    // Runs the script in a page with the native objects and returns the first line that it logs.
    QString run(const QString& script)
    {
        // Opened late, so that a test can register its objects first. Later scripts share the page
        // and thus its variables.
        if (!client) {
            JSApiBrowserSettings settings;
            // Switches the native objects on. Pages that other tests open with default settings
            // use cefQuery without it.
            settings.isJsApiEnabled = true;
            client = open(page("/calls", "<script>var atStart = typeof Sample</script>"), settings, nullptr,
                          queries.get());
            EXPECT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
        }
        return evaluate(*client, script);
    }

    // Declared before the client and so released after it, as the page may still ask while it
    // closes.
    kbase::xo_comptr<kbase::KComObject<QueryHandler>> queries = kbase::create<QueryHandler>();
    kbase::xo_comptr<kbase::KComObject<ListeningClient>> client;
};

TEST_F(PageCallsTest, QueriesGetTheirAnswers)
{
    // A failure resolves the promise, too, as code followed by text, so the script has a result in
    // both cases. The placeholder takes a JavaScript expression, not plain text.
    const char ask[] = "new Promise((resolve, reject) => cefQuery({request: %1, onSuccess: resolve,"
                       "onFailure: (code, text) => resolve(code + text)}))";
    const auto answer = [&](const QString& request) { return run(QString(ask).arg(request)); };
    // U+2028 separates lines and was once forbidden inside JavaScript strings, so an answer that
    // travels as script text must escape it.
    EXPECT_EQ(answer("'hello \\u00e4\\u2028'"), QString::fromUtf8("hello ä\u2028!"));
    // 100000 characters and the "!" that the handler appends.
    EXPECT_EQ(answer("'x'.repeat(100000)").size(), 100001);
    EXPECT_EQ(answer("'fail'"), "7no \"luck\"\n");
    EXPECT_EQ(answer("'unknown'").left(2), "-1");
    // push returns the new length, so the promise resolves with the second answer and no earlier.
    EXPECT_EQ(run("new Promise(resolve => { const all = []; cefQuery({request: 'a', persistent: true,"
                  "onSuccess: text => all.push(text) == 2 && resolve(all)}) })"),
              "a 1,a 2");

    // Replaces the document but keeps the window. Calls must work on without a new load.
    run("document.open(), document.write('<p>new</p>'), document.close()");
    EXPECT_EQ(answer("'still there'"), "still there!");

    // Cancelled in the same script, this query doesn't reach the handler: three ask to wait, but
    // only two are expected below, with "first" at index 0.
    run("cefQueryCancel(cefQuery({request: 'wait'}))");
    run("window.first = cefQuery({request: 'wait'})");
    run("cefQuery({request: 'wait'})");
    ASSERT_TRUE(waitFor([&] { return queries->waiting.size() == 2; }));
    run("cefQueryCancel(first)");
    EXPECT_EQ(queries->canceled, queries->waiting.mid(0, 1));
    // A query that is asked while the page goes away must not disturb the cancelling. The three
    // expected numbers are "first", the last waiting query and the persistent one.
    run("window.onpagehide = () => cefQuery({request: 'too late'})");
    client->browser->Reload();
    // The persistent query is cancelled with its page, too.
    EXPECT_TRUE(waitFor([&] { return queries->canceled.size() == 3; }));
    EXPECT_EQ(client->console.filter("queries"), QStringList()) << "the secret of calls is no message";
}

TEST_F(PageCallsTest, ManyQueriesLeaveTheProgramTimeForItsUser)
{
    // Opens the page beforehand, so that loading isn't part of the measurement.
    run("1");
    constexpr int Count = 1000;
    int known = 0;
    int mostAtOnce = 0;
    QTimer others;
    others.callOnTimeout([&] {
        // The number of queries that came since the previous tick: with 300 known and 420 waiting,
        // it is 120, and 420 becomes the known number.
        mostAtOnce =
            qMax(mostAtOnce, queries->waiting.size() - std::exchange(known, queries->waiting.size()));
    });
    // With an interval of 0 the timer fires whenever the event loop gets round to it, like any
    // other work of the program.
    others.start(0);
    run("Array(" + QString::number(Count) + ").fill().forEach(() => cefQuery({request: 'wait'}))");
    // Waits for the timer's number rather than the handler's, so that the last batch is measured
    // as well.
    EXPECT_TRUE(waitFor([&] { return known == Count; }));
    // Fewer than 500 at once means that 1000 queries take at least three batches, with time for
    // other work between them.
    EXPECT_LT(mostAtOnce, Count / 2);
}

// Records the queries that seem to belong to a page at 127.0.0.1.
class SiteHandler : public QueryHandler
{
public:
    bool OnQuery(IJSApiCefBrowser*, IJSApiCefFrame* frame, qint64, const QString& request, bool,
                 const Callback&) override
    {
        // Judges by the address that the frame has when the query arrives, which may already be
        // the next page's.
        if (QUrl(frame->GetURL()).host() == "127.0.0.1")
            heard << request;
        return true;
    }
    // A set, because thousands of equal requests matter only as one entry.
    QSet<QString> heard;
};

TEST_F(PageCallsTest, QueriesOfALeavingPageAreNotTakenForTheNextSites)
{
    std::promise<void> mayCome;
    local.on("GET", "/slow", "", [wait = mayCome.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "cefQuery({request: 'next'})", "text/javascript"};
    });
    // The same server under another host name, which makes the next page another site.
    const QString next = page("/next", "<script src=/slow></script>").replace("localhost", "127.0.0.1");
    const auto handler = kbase::create<SiteHandler>();
    // The page first sets off the navigation and then asks 50000 times, so that queries are still
    // under way when the address changes.
    const auto client = open(page("/leaving", "<script>onload = () => { location = '" + next +
                                                  "'; for (let i = 0; i < 50000; ++i)"
                                                  "cefQuery({request: 'leaving'}) }</script>"),
                             {}, nullptr, handler.get());
    EXPECT_TRUE(waitFor([&] { return client->browser->GetMainFrame()->GetURL() == next; }));
    // Released only after the address has changed. Until then the new page can't ask, so a query
    // heard for it would come from the old one.
    mayCome.set_value();
    EXPECT_TRUE(waitFor([&] { return handler->heard.contains("next"); }));
    // Only "next" may be there; "leaving" would mean that a query was credited to the wrong site.
    EXPECT_EQ(handler->heard.size(), 1);
}

class NewsClient : public ListeningClient
{
public:
    void OnDocumentReady(IJSApiCefBrowser*) override { news << "ready"; }
    void OnUncaughtException(IJSApiCefBrowser*, const QString& message, const QString&, int, int) override
    {
        news << message;
    }
    // Exceptions and readiness share one list, so their order can be checked.
    QStringList news;
};

TEST_F(PageCallsTest, PagesAreHeardBeforeTheyHaveBeenRead)
{
    // Holds back the answer for /slow. The parser waits for that script, so the document stays
    // unfinished for as long as the test needs.
    std::promise<void> mayCome;
    local.on("GET", "/slow", "", [wait = mayCome.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "cefQuery({request: 'late', onSuccess: console.log})", "text/javascript"};
    });
    // The page replaces the functions through which a call might be noticed, and an iterator that
    // reports lists of a positive number and another list. Each of them logs "seen". The thrown
    // text checks that errors are reported early, too.
    const auto reader = open<NewsClient>(
        page("/reading",
             "<script>console.debug = EventTarget.prototype.dispatchEvent ="
             "EventTarget.prototype.addEventListener = () => console.log('seen');"
             "const values = Array.prototype.values;"
             "Array.prototype[Symbol.iterator] = function () {"
             "if (this[0] > 0 && Array.isArray(this[1])) console.log('seen'); return values.call(this) };"
             "cefQuery({request: 'early', onSuccess: console.log}); throw 'fault'</script>"
             "<script src=/slow></script>"),
        {}, nullptr, queries.get());
    // Both must arrive while /slow is still held back.
    EXPECT_TRUE(waitFor([&] { return reader->console.contains("early!") && !reader->news.isEmpty(); }));
    EXPECT_EQ(reader->news, QStringList("Uncaught fault"));
    mayCome.set_value();
    EXPECT_TRUE(waitFor([&] { return reader->console.contains("late!") && reader->news.size() == 2; }));
    EXPECT_EQ(reader->news.value(1), "ready");
    // The early query isn't answered a second time when the document becomes ready.
    EXPECT_EQ(reader->console.count("early!"), 1);
    EXPECT_FALSE(reader->console.contains("seen")) << "the page doesn't learn how it asks";
}

TEST_F(PageCallsTest, EarlyScriptsDoNotPreventCalls)
{
    const char ask[] = "cefQuery({request: 'wait'})";
    // Each page asks under a condition that a simple bridge wouldn't survive: hidden functions, a
    // rewritten document, a window that closes at once, a useless Promise or a changed way to
    // write lists.
    const QString pages[] = {
        // Named elements replace the document's functions.
        "<img name=addEventListener><img name=dispatchEvent><script>onload = () => %1</script>",
        "<script>document.addEventListener('DOMContentLoaded', () => {"
        "document.open(); document.write('new'); document.close(); %1 })</script>",
        "<script>%1; close()</script>",
        // Old pages have functions of their own.
        "<script>Promise = function() {}; onload = () => %1</script>",
        "<script>Array.prototype.toJSON = () => 'list'; onload = () => %1</script>",
    };
    for (const QString& html : pages) {
        // The handler is shared by the pages of this loop, so the previous page's queries must go
        // first.
        queries->waiting.clear();
        const auto early = open<NewsClient>(page("/early", html.arg(ask)), {}, nullptr, queries.get());
        EXPECT_TRUE(waitFor([&] { return !queries->waiting.isEmpty(); }, 20000)) << html.toStdString();
        // The page that closes itself may do so before it is ready, so either end counts.
        EXPECT_TRUE(waitFor([&] { return early->isClosed || early->news.contains("ready"); }, 20000))
            << html.toStdString();
    }
}

// An object that counts and has children of its own class.
class Counter : public KJCExtentionObjBase
{
public:
    // Shared by all counters, so that a test can wait until the last one is released.
    static inline int living = 0;
    Counter() { ++living; }
    ~Counter() override { --living; }

    qint32 GetClassId() override { return 5; }
    HRESULT GetMembers(const JSContextEnv&, IJSPropertyList* members) override
    {
        // The declared type converts arguments before Invoke gets them: a script's '3' arrives as
        // the number 3.
        members->AddMember("add", IJSPropertyList::Method, 0)->AddParameter(VT_I4);
        members->AddMember("total", IJSPropertyList::Property, 1);
        members->AddMember("next", IJSPropertyList::ReadOnlyProperty, 2);
        return S_OK;
    }
    HRESULT GetProperty(const JSContextEnv&, qint32 id, KJSVariant* result) override
    {
        // Reading has an effect: it raises the own total and gives the new child the same value.
        // Two reads from 0 therefore return children with 1 and 2.
        if (id == 2) {
            const auto next = kbase::create<Counter>();
            next->m_total = ++m_total;
            result->type = VT_UNKNOWN;
            // Gives the result a reference of its own, because the local one ends with this block.
            result->object = kbase::xo_comptr<IJSExtentionObject>(next.get()).detach();
            return S_OK;
        }
        result->setDouble(m_total);
        return S_OK;
    }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant& value) override
    {
        m_total = KJSVariant(value).ChangeType(VT_I4) == S_OK ? value.int32 : 0;
        return S_OK;
    }
    HRESULT Invoke(const JSContextEnv&, qint32, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override
    {
        if (arguments.count != 1 || arguments.values[0].type != VT_I4) {
            // The call itself succeeds; the text in error is what becomes an exception in the
            // page. 16 is the length of the text.
            error->setString(u"a number, please", 16);
            return S_OK;
        }
        m_total += arguments.values[0].int32;
        result->setDouble(m_total);
        return S_OK;
    }

private:
    int m_total = 0;
};

class Sample : public IJSNamespaceProvider
{
public:
    explicit Sample(IMAVJSCore* core)
        : m_core(core)
    {}

    HRESULT Describe(const JSContextEnv&, IJSPropertyList* members) override
    {
        // The numbers come back as id in GetProperty and Invoke. The scope makes "secret" a member
        // that needs a right.
        members->AddMember("echo", IJSPropertyList::Method, 0);
        members->AddMember("Counter", IJSPropertyList::ReadOnlyProperty, 1);
        members->AddMember("close", IJSPropertyList::Method, 2);
        members->AddMember("secret", IJSPropertyList::Method, 3, JSScope_Environment);
        return S_OK;
    }
    HRESULT GetProperty(const JSContextEnv& caller, qint32, KJSVariant* result) override
    {
        // Creates a new object for each call, yet scripts meet one lasting Counter: its total
        // survives from one script to the next.
        return m_core->BindObject(caller, kbase::create<Counter>().detach(), 3, result);
    }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_FAIL; }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant*) override
    {
        // Closes the browser in the middle of its own call. The code goes on afterwards, so the
        // arguments and the result must outlive the browser.
        if (id == 2)
            m_core->GetBrowserInfo(caller.browserId)->Close();
        // Returns the first argument as it came, for "echo" as well as "secret". Without arguments
        // the result stays empty.
        if (arguments.count > 0)
            *result = arguments.values[0];
        return S_OK;
    }

private:
    IMAVJSCore* const m_core;
};

TEST_F(PageCallsTest, NativeObjectsAreThereWhenScriptsBegin)
{
    Sample sample(core);
    core->RegisterNamespace("Sample", &sample);
    // The page stored this type while it was being read, so the object existed before its first
    // script.
    EXPECT_EQ(run("atStart"), "object");
    // Each value goes to the program and back. 3000000000 exceeds the 32-bit range, which ends at
    // 2147483647, and so can't travel as VT_I4.
    const char* values[] = {"null",           "true", "-5", "0.25",    "3000000000",
                            "\"\\u00e4\\n\"", "[]",   "{}", "[1,[2]]", "{\"a\":{\"b\":[null,\"\"]}}"};
    for (const QString value : values)
        EXPECT_EQ(run("JSON.stringify(Sample.echo(" + value + "))"), QString(value).replace("\\u00e4", "ä"));

    // A function that the page has given to all lists keeps its place.
    EXPECT_EQ(run("(() => { Object.defineProperty(Array.prototype, 'toJSON', {value: () => 'list', "
                  "configurable: true}); const names = [Sample.echo([5])[0]]; for (const name in []) "
                  "names.push(name); names.push([].toJSON()); delete Array.prototype.toJSON; "
                  "return names.join() })()"),
              "5,list");

    // The first call returns 2 and the second 2 + 3 = 5, together 7. Two separate counters would
    // give 5.
    EXPECT_EQ(run("Sample.Counter.add(2) + Sample.Counter.add('3')"), "7");
    EXPECT_EQ(run("(Sample.Counter.total = 40, Sample.Counter.total + 2)"), "42");
    EXPECT_EQ(run("Sample.Counter.add({})"), "Error: a number, please");
    // Each read of a property that isn't a namespace returns a new object.
    EXPECT_EQ(
        run("(Sample.Counter.total = 0, [Sample.Counter.next.total, Sample.Counter.next.total].join())"),
        "1,2");
    run("Sample.Counter.total = 40");
    // An object that a page passes to a function is returned as the same object.
    EXPECT_EQ(run("Sample.echo([Sample.Counter])[0].total"), "40");
    run("cefQuery");
    // The old page's objects must be released with it, although no script lets go of them.
    client->browser->Reload();
    ASSERT_TRUE(waitFor([&] { return Counter::living == 0; }));
}

// Writing a request as JSON calls the page's toJSON, which could look up the call stack and reach
// the function that carries queries. The page tries both ways to do so.
TEST_F(PageCallsTest, PagesDoNotSeeTheScriptThatAsksForThem)
{
    // The page's own code runs in the middle of a query.
    const char watch[] = "new Promise(resolve => { Object.prototype.toJSON = function spy() {"
                         "delete Object.prototype.toJSON; resolve(%1); return this };"
                         "cefQuery({request: 'a'}) })";
    // JavaScript gives null for a caller in strict mode.
    EXPECT_EQ(run(QString(watch).arg("spy.caller")), "null");
    // The first entry is the spy itself and is cut off. Functions in strict mode appear as
    // undefined, which join turns into an empty text.
    EXPECT_EQ(run(QString(watch).arg("(Error.prepareStackTrace = (error, calls) =>"
                                     "calls.map(call => call.getFunction()).slice(1).join(''),"
                                     "new Error().stack)")),
              "");
}

// Stores the functions that pages pass to it.
class Listener : public IJSNamespaceProvider
{
public:
    HRESULT Describe(const JSContextEnv&, IJSPropertyList* members) override
    {
        members->AddMember("keep", IJSPropertyList::Method, 0);
        return S_OK;
    }
    HRESULT GetProperty(const JSContextEnv&, qint32, KJSVariant*) override { return E_FAIL; }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_FAIL; }
    HRESULT Invoke(const JSContextEnv& page, qint32, const JSApiArguments& arguments, KJSVariant*,
                   KJSVariant*) override
    {
        caller = page;
        // Replaces what an earlier call left. The copies keep the page's functions alive until the
        // list is cleared.
        kept.assign(arguments.values, arguments.values + arguments.count);
        return S_OK;
    }

    JSContextEnv caller;
    KJSVariantList kept;
};

TEST_F(PageCallsTest, NativeObjectsCallThePagesFunctionsAsLongAsItIsThere)
{
    Sample sample(core);
    Listener listener;
    core->RegisterNamespace("Sample", &sample);
    core->RegisterNamespace("Listener", &listener);
    // Passes one function three times, once inside an object.
    run("Listener.keep(window.hear = (...all) => console.log('=' + JSON.stringify(all)), hear, {inside: "
        "hear})");
    ASSERT_EQ(listener.kept.size(), 3u);
    // A copy of its own, which still holds the function after the list is cleared below.
    const KJSVariant function = listener.kept[0];
    EXPECT_EQ(function.object, listener.kept[1].object) << "one function is one object";

    const auto call = [&](const KJSVariantList& arguments) {
        // Makes the next logged line the one that this call causes.
        client->console.clear();
        EXPECT_TRUE(core->CallFunction(listener.caller, function, arguments));
        EXPECT_TRUE(waitFor([&] { return !client->console.isEmpty(); }));
        return client->console.value(0);
    };
    // Pasted unescaped into a script, this text would end its string and run what follows.
    EXPECT_EQ(call({jsValue("'\n\"), alert(1)"), jsValue(VT_I4, &VARIANT::int32, 7)}),
              "=[\"'\\n\\\"), alert(1)\",7]");
    listener.kept.clear();
    // The page is notified that two of three are released, and still has the function.
    EXPECT_EQ(call({}), "=[]");

    // Becomes null when the object for the page is deleted, which tells the test that the page is
    // gone.
    const QPointer<QObject> life = core->GetPage(listener.caller);
    ASSERT_TRUE(life);
    client->browser->Reload();
    ASSERT_TRUE(waitFor([&] { return !life; }));
    EXPECT_FALSE(core->CallFunction(listener.caller, function, {}));
    // Sets the caller to the new page, while the function still belongs to the old one.
    run("Listener.keep(() => console.log('=other'))");
    EXPECT_FALSE(core->CallFunction(listener.caller, function, {}))
        << "the next page has functions of its own";
    const QPointer<QObject> nextLife = core->GetPage(listener.caller);
    client->browser->GetHost()->CloseBrowser(true);
    EXPECT_TRUE(waitFor([&] { return !nextLife; }));
}

TEST_F(PageCallsTest, EventsOfAClassReachThosePagesThatListen)
{
    Listener listener;
    core->RegisterNamespace("Listener", &listener);
    run("Listener.keep(text => console.log('=' + text))");
    IJSClassEvents* const events = core->GetClassEvents(5);
    const auto& page = listener.caller;
    EXPECT_EQ(events->AddListener(page, "news", jsValue("alert")), E_INVALIDARG) << "only functions listen";
    // Adding the same function twice succeeds both times but counts once, so it won't be called
    // twice.
    EXPECT_EQ(events->AddListener(page, "news", listener.kept[0]), S_OK);
    EXPECT_EQ(events->AddListener(page, "news", listener.kept[0]), S_OK);
    const auto count = [&] {
        KJSVariant all;
        KJSVariant found;
        EXPECT_EQ(events->GetEvents(page, &all), S_OK);
        kbase::xo_comptr<IUnknown>(all.object).query<IJSONValue>()->GetValue("news", &found);
        return found.int32;
    };
    EXPECT_EQ(count(), 1);

    client->console.clear();
    // An empty environment addresses the pages that listen, and a given one only that page. The
    // first event has no listener, so two lines are expected from three events.
    events->Dispatch({}, "other", {jsValue("a")});
    events->Dispatch({}, "news", {jsValue("b")});
    events->Dispatch(page, "news", {jsValue("c")});
    EXPECT_TRUE(waitFor([&] { return client->console.size() == 2; }));
    EXPECT_EQ(client->console, QStringList({"=b", "=c"}));
    // An empty value instead of a function removes the listener without naming it.
    EXPECT_EQ(events->RemoveListener(page, "news", {}), S_OK);
    EXPECT_EQ(count(), 0);
}

TEST_F(PageCallsTest, ACallMayCloseItsBrowser)
{
    Sample sample(core);
    core->RegisterNamespace("Sample", &sample);
    run("1");
    // Goes past run(), which would wait for a result from a page that is closing.
    client->browser->GetMainFrame()->ExecuteJavaScript("Sample.close()", {}, 0);
    ASSERT_TRUE(waitFor([&] { return client->isClosed; }));
    // Shows that the engine still works after a browser has closed within a call.
    const auto next = open(page("/next", "<title>Next</title>"));
    EXPECT_TRUE(waitFor([&] { return next->title == "Next"; }));
}

class Authorizer : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IKJSApiAuthorizer>(this, identifier, object);
    }
    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo& question) override
    {
        // Records the question before answering, so refused calls are listed, too.
        asked << question.apiName + ' ' + QString::number(question.scopes);
        return isAllowed;
    }
    HRESULT OnCollectInfo(const QueryAuthInfo&, const KJSVariantList& arguments, const KJSVariant&) override
    {
        collected += int(arguments.size());
        return S_OK;
    }
    bool isAllowed = false;
    QStringList asked;
    int collected = 0;
};

TEST_F(PageCallsTest, WhatNeedsARightIsAskedFor)
{
    Sample sample(core);
    core->RegisterNamespace("Sample", &sample);
    const QString refused = "Error: This page may not use Sample.secret";
    // Without an authorizer, a member that needs a right is refused.
    EXPECT_EQ(run("Sample.secret(1)"), refused);
    const auto authorizer = kbase::create<Authorizer>();
    // An empty name registers for pages that belong to no plug-in.
    core->RegisterAuthorizer({}, authorizer.get());
    EXPECT_EQ(run("Sample.secret(1)"), refused);
    authorizer->isAllowed = true;
    EXPECT_EQ(run("Sample.secret(1)"), "1");
    // One question was refused and one allowed; the call before the registration isn't among them.
    EXPECT_EQ(authorizer->asked, QStringList({"Sample.secret 128", "Sample.secret 128"}));
    // Only the call that was carried out is reported, with its single argument.
    EXPECT_EQ(authorizer->collected, 1);

    // A plug-in's own authorizer is notified of all that its pages call.
    const auto ofPlugin = kbase::create<Authorizer>();
    ofPlugin->isAllowed = true;
    core->RegisterAuthorizer("plugin", ofPlugin.get());
    JSApiBrowserSettings settings;
    settings.isJsApiEnabled = true;
    // The group ties the page to the plug-in and thereby to its authorizer.
    const auto inPlugin = open(page("/plugin", ""), settings, nullptr, nullptr, nullptr,
                               corvane::getDefaultBrowsersGroup("plugin"));
    EXPECT_TRUE(waitFor([&] { return !inPlugin->loaded.isEmpty(); }));
    EXPECT_EQ(evaluate(*inPlugin, "Sample.echo(1)"), "1");
    // "echo" needs no right, hence the 0, but the plug-in's authorizer is asked nevertheless.
    EXPECT_EQ(ofPlugin->asked, QStringList("Sample.echo 0"));
}

} // namespace
