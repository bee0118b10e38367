// Tests for requests that pages send through the program.

#include "PageTest.h"

#include "core/KCoreApplication.h"
#include "services/account/AccountClient.h"
#include "services/domains/KDomainMgr.h"
#include "support/LocalServers.h"
#include "support/SignIn.h"

#include <QNetworkReply>

#include <json/json.h>

#include <future>

namespace {

class PageRequestsTest : public support::PageTest
{
protected:
    // Sends the request and returns the reply.
    QJsonObject request(support::StandInPage& page, QJsonObject parameters)
    {
        page.calls.clear();
        page.send("common.network.httpRequest", parameters);
        EXPECT_TRUE(waitFor([&] { return !page.calls.isEmpty(); }));
        return page.answer();
    }

    support::LocalServers local;
};

} // namespace

TEST_F(PageRequestsTest, RequestsAreSentAsThePageWordsThem)
{
    for (const char* method : {"GET", "POST", "PUT", "PATCH", "DELETE"})
        local.on(method, "/echo", "", [](const servers::Request&) {
            return servers::Answer{200, R"({"big": 9007199254740993})", "application/json"};
        });
    const QString url = local.url("/echo", "http");
    foreign.address = url;
    const QJsonObject data{
        {"n", 1234567}, {"a&b", "x=1+2"}, {"f", true}, {"g", "%20"}, {"list", QJsonArray{1}}};
    const QByteArray form = "a%26b=x=1%2B2&f=true&g=%20&list=&n=1234567";
    const struct
    {
        QJsonObject parameters;
        QByteArray query;
        QByteArray body;
    } cases[] = {
        {{{"type", "get"}, {"url", url + "?first=1#end"}, {"data", data}}, "first=1&" + form, ""},
        {{{"type", "post"}, {"url", url}, {"data", data}}, "", form},
        {{{"type", "put"}, {"url", url}, {"data", "plain text"}}, "", "plain text"},
        {{{"type", "put"}, {"url", url}, {"data", QJsonArray{1}}}, "", ""},
        {{{"type", "put"},
          {"url", url},
          {"data", "äöü"},
          {"header", QJsonObject{{"content-length", "3"}, {"Transfer-Encoding", "chunked"}}}},
         "",
         "äöü"},
        {{{"type", "delete"}, {"url", url}}, "", ""},
        {{{"type", "delete"}, {"url", url}, {"data", QJsonObject{{"id", 7}}}}, "", "id=7"},
        {{{"type", "patch"}, {"url", url}, {"data", QJsonObject{{"k", 5}, {"q", "\"\\"}}}},
         "",
         R"({"k":"5","q":"\"\\"})"},
    };
    for (const auto& [parameters, query, body] : cases) {
        EXPECT_EQ(request(foreign, parameters)["callstatus"], "ok");
        const servers::Request received = local.requests("/echo").back();
        EXPECT_EQ(received.body, body);
        EXPECT_EQ(received.query, QUrlQuery(query));
        EXPECT_EQ(received.headers["x-requested-with"], "XMLHttpRequest");
    }
    EXPECT_TRUE(foreign.calls.last().second.contains("9007199254740993"));
    EXPECT_EQ(request(foreign, {{"type", "get"}, {"url", url}, {"toJson", false}})["data"],
              R"({"big": 9007199254740993})");

    const QByteArray lines = "{\"a\": 1}\n{\"b\": 2}";
    local.on("GET", "/lines", "", [=](const servers::Request&) { return servers::Answer{200, lines}; });
    EXPECT_EQ(request(own, {{"type", "get"}, {"url", local.url("/lines", "http")}})["data"], QString(lines));
}

TEST_F(PageRequestsTest, WhatIsNoBusinessOfPagesIsRefused)
{
    const QString url = local.url("/echo", "http");
    const QJsonObject refused[] = {
        {{"type", "get"}, {"url", "file:///etc/hostname"}},
        {{"type", "get"}, {"url", ""}},
        {{"type", "get"}, {"url", url}, {"timeout", 0}},
        {{"type", "get"}, {"url", url}, {"header", QJsonObject{{"a", "b\r\nc: d"}}}},
        {{"type", "get"}, {"url", url}, {"cookie", QJsonObject{{"a", "b\r\nc: d"}}}},
    };
    for (const QJsonObject& parameters : refused)
        EXPECT_EQ(own.ask("common.network.httpRequest", parameters)["errormsg"], "INVALID_PARAM_VALUE")
            << QJsonDocument(parameters).toJson().constData();
    EXPECT_EQ(own.ask("common.network.httpRequest", {{"type", "GET"}, {"url", url}}), QJsonObject());
    EXPECT_EQ(foreign.ask("common.network.httpRequestZarn", {{"url", url}})["errormsg"],
              "permission denied.");
    EXPECT_EQ(own.ask("common.network.httpRequestZarn", {{"url", url}})["errormsg"], "method is empty");
    EXPECT_EQ(own.ask("common.network.httpRequestZarn", {{"url", url}, {"method", "GET"}}),
              (QJsonObject{{"callstatus", "error"}, {"data", ""}, {"datatype", ""}, {"statuscode", 0}}))
        << "there is no cloud service here";
    EXPECT_TRUE(local.requests("/echo").empty());
}

TEST_F(PageRequestsTest, APageHearsWhenAServerRefusesIsSilentOrGone)
{
    std::promise<void> mayAnswer;
    local.on("GET", "/silent", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "", ""};
    });
    local.on("GET", "/refused", "", [](const servers::Request&) {
        return servers::Answer{404, "nothing here", "text/plain"};
    });
    foreign.address = local.url("/page", "http");
    EXPECT_EQ(request(foreign, {{"type", "get"}, {"url", local.url("/refused", "http")}}),
              (QJsonObject{{"callstatus", "error"},
                           {"data", "nothing here"},
                           {"errormsg", "NETWORK_ERROR"},
                           {"networkerrorcode", 203},
                           {"networkerrorstring", "ContentNotFoundError"},
                           {"statuscode", 404}}));
    EXPECT_EQ(request(foreign, {{"type", "get"}, {"url", local.url("/silent", "http")}, {"timeout", 20}}),
              (QJsonObject{{"callstatus", "error"}, {"data", ""}, {"errormsg", "NETWORK_TIMEOUT"}}));
    mayAnswer.set_value();
    EXPECT_EQ(request(foreign, {{"type", "get"}, {"url", "http://127.0.0.1:1/"}})["statuscode"], 0);
}

TEST_F(PageRequestsTest, OtherSitesAnswerStrangersPagesOnlyIfTheyWant)
{
    const std::pair<const char*, bool> servers[] = {
        {"", false}, {"https://other.example", false}, {"*", true}, {"https://site.example", true}};
    for (const auto& [allowed, isReadable] : servers) {
        local.on("GET", "/inside", "", [allowed = QByteArray(allowed)](const servers::Request&) {
            return servers::Answer{200, "secret", "", {{"Access-Control-Allow-Origin", allowed}}};
        });
        const QJsonObject question{{"type", "get"}, {"url", local.url("/inside", "http")}};
        EXPECT_EQ(request(foreign, question)["data"], isReadable ? "secret" : "") << allowed;
        const servers::Request received = local.requests("/inside").back();
        EXPECT_EQ(received.headers["origin"], "https://site.example");
        EXPECT_FALSE(received.headers.contains("x-requested-with"));
        EXPECT_EQ(received.headers["accept-encoding"], "identity") << "small replies could become huge";
        EXPECT_EQ(request(own, question)["data"], "secret");
    }
    // Some servers send what they have stored, whatever is requested.
    const QByteArray packed = QByteArray::fromHex("1f8b08000000000002032b4e4d2e4a2d0100e5e8a25c06000000");
    local.on("GET", "/packed", "", [=](const servers::Request&) {
        return servers::Answer{
            200, packed, "", {{"Access-Control-Allow-Origin", "*"}, {"Content-Encoding", "gzip"}}};
    });
    for (support::StandInPage* const page : {&foreign, &own})
        EXPECT_EQ(request(*page, {{"type", "get"}, {"url", local.url("/packed", "http")}})["data"], "secret");
    const QJsonObject refused[] = {{{"type", "put"}},
                                   {{"type", "get"}, {"header", QJsonObject{{"Host", "a"}}}},
                                   {{"type", "post"}, {"cookie", QJsonObject{{"token", "a"}}}}};
    for (QJsonObject parameters : refused) {
        parameters["url"] = local.url("/inside", "http");
        EXPECT_EQ(foreign.ask("common.network.httpRequest", parameters)["errormsg"], "INVALID_PARAM_VALUE");
    }
    EXPECT_EQ(foreign.ask("common.network.httpRequest",
                          {{"type", "post"}, {"url", "http://127.0.0.1:25/"}})["errormsg"],
              "INVALID_PARAM_VALUE")
        << "a mail server would send what the page writes";
    EXPECT_EQ(request(own, {{"type", "get"},
                            {"timeout", 600000},
                            {"url", local.url("/files/70000000.bin", "http")}})["networkerrorcode"],
              QNetworkReply::OperationCanceledError)
        << "too long an answer would end the program";
}

TEST_F(PageRequestsTest, AForeignPageHasFewRequestsAtOnceAndNamesNoOtherSite)
{
    std::promise<void> mayAnswer;
    local.on("GET", "/slow", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "", ""};
    });
    const QString slow = local.url("/slow", "http");
    foreign.address = slow;
    const QString file = local.url("/files/1.bin", "http");
    request(foreign,
            {{"type", "get"}, {"url", file}, {"header", QJsonObject{{"host", "a"}, {"Origin ", "a"}}}});
    const QMap<QByteArray, QByteArray> headers = local.requests("/files/1.bin").back().headers;
    EXPECT_EQ(headers["host"], QUrl(file).authority().toUtf8());
    EXPECT_FALSE(headers.contains("origin"));
    foreign.calls.clear();
    constexpr int Count = 10;
    for (int i = 0; i < Count; ++i) {
        // The connections to each host are limited, too.
        const QString url = i % 2 ? slow : QString(slow).replace("localhost", "127.0.0.1");
        foreign.send("common.network.httpRequest", {{"type", "get"}, {"url", url}, {"timeout", 600000}});
    }
    EXPECT_TRUE(waitFor([&] { return local.requests("/slow").size() == 6; }));
    request(own, {{"type", "get"}, {"url", local.url("/files/1.bin", "http")}});
    EXPECT_EQ(local.requests("/slow").size(), 6);
    // The next site's page in the same view doesn't wait for them.
    const QString next = QString(file).replace("localhost", "127.0.0.1");
    foreign.address = next;
    EXPECT_EQ(request(foreign, {{"type", "get"}, {"url", next}})["callstatus"], "ok");
    foreign.address = slow;
    foreign.calls.clear();
    for (int i = 0; i < 300; ++i)
        foreign.send("common.network.httpRequest", {{"type", "get"}, {"url", slow}});
    EXPECT_EQ(foreign.answer()["errormsg"], "INVALID_PARAM_VALUE") << "too many requests are waiting";
    mayAnswer.set_value();
    EXPECT_TRUE(waitFor([&] { return foreign.calls.size() == Count + 300; }));
}

// Replies can take as long as calls: a packed one of a few KB can be as large as any other.
TEST_F(PageRequestsTest, RepliesForForeignPagesPauseLikeTheirCalls)
{
    const QString url = local.url("/files/1.bin", "http");
    foreign.address = url;
    corvane::PageTurns& turns = *corvane::PageTurns::instance();
    bool hasPaused = false;
    // A busy machine can deliver the reply after the pause.
    for (int attempt = 0; attempt < 20 && !hasPaused; ++attempt) {
        foreign.calls.clear();
        foreign.send("common.network.httpRequest", {{"type", "get"}, {"url", url}});
        turns.run(&foreign, 0, [] { QThread::msleep(1000); });
        EXPECT_TRUE(waitFor([&] { return !foreign.calls.isEmpty() || turns.isPausing(); }));
        hasPaused = foreign.calls.isEmpty();
        EXPECT_TRUE(waitFor([&] { return !foreign.calls.isEmpty(); }));
    }
    EXPECT_TRUE(hasPaused);
}

TEST_F(PageRequestsTest, OnlyTheSuitesPagesSendTheSession)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString session = corvane::currentAccount()->sessionInfo().sessionId;
    local.on("GET", "/who", "", [](const servers::Request&) {
        return servers::Answer{200, "", "", {{"Set-Cookie", "kept=yes; Path=/"}}};
    });
    const QString url = local.url("/who", "http");
    // Makes the server one of the suite's.
    QString copy;
    const QString services = R"({"services": [{"name": "drive", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "http", "host": "localhost"}}}]}]})";
    ASSERT_TRUE(application.getDomainMgr()->setCustomDomain("https://company.example", services, copy));
    const auto cookies = [&](support::StandInPage& page) {
        request(page, {{"type", "get"}, {"url", url}});
        return QString(local.requests("/who").back().headers["cookie"]);
    };
    EXPECT_TRUE(cookies(own).contains("vek_sid=" + session));
    EXPECT_TRUE(cookies(own).contains("kept=yes"));
    EXPECT_EQ(cookies(foreign), "");
    // The session changes with the user, and isn't sent after the user has signed out.
    ASSERT_EQ(support::signIn("Ben"), "");
    const QString next = corvane::currentAccount()->sessionInfo().sessionId;
    EXPECT_TRUE(cookies(own).contains("vek_sid=" + next));
    EXPECT_FALSE(local.requests("/who").back().headers["cookie"].contains(session.toLatin1()));
    ASSERT_TRUE(corvane::accountSdk()->logout({}));
    EXPECT_FALSE(cookies(own).contains("vek_sid"));
    // A page of another site replaces the suite's page.
    own.address = support::ForeignPage;
    EXPECT_EQ(cookies(own), "");
}

TEST_F(PageRequestsTest, PagesFindTheSuitesServicesByName)
{
    const KDomainMgr& domains = *application.getDomainMgr();
    const QString name = domains.getServiceStates().value(0).name;
    ASSERT_FALSE(name.isEmpty());
    const QString url = domains.getDomainUrl(name);
    const auto ask = [&](const char* method, const QJsonObject& parameters) {
        return foreign.ask(QString("common.network.") + method, parameters);
    };
    EXPECT_EQ(ask("getDomainUrl", {{"service", name}})["domain"], url);
    EXPECT_EQ(ask("getDomainUrl", {{"service", QJsonArray{name, ""}}})["domain"], (QJsonObject{{name, url}}));
    EXPECT_EQ(ask("getDomainUrl", {{"service", name}, {"node", QJsonArray{"", "east"}}})["domain"],
              domains.getDomainUrl(name, "east"));
    EXPECT_EQ(ask("getDomainUrl", {{"service", name}, {"node", QJsonArray{""}}}), QJsonObject());
    EXPECT_EQ(ask("getDomainUrl", {{"service", ""}}), QJsonObject());
    EXPECT_EQ(ask("getDomainIntranet", {})["isIntranet"], domains.isIntranet());
    EXPECT_EQ(ask("getDomainFromUrl", {{"urls", "https://a.b.example.org/x"}})["domain"],
              (QJsonObject{{"https://a.b.example.org/x", "b.example.org"}}));
    EXPECT_EQ(ask("getDomainFromUrl", {}), (QJsonObject{{"callstatus", "ok"}, {"domain", QJsonObject()}}));
}
