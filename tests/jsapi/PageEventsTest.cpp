#include "PageTest.h"

#include "web/bridge/dispatch/PageLimits.h"
#include "web/jsapi/KxJSApiEventHandler.h"
#include "web/jsapi/KxJSApiGlobalEventHandler.h"
#include "web/jsapi/KxJSApiWebNotifyHandler.h"

#include <QColor>

namespace {

using PageEventsTest = support::PageTest;

// The full method name is passed in, so the same helper serves a page's own events and global
// ones. The last three parameters share a type, so the compiler won't notice swapped arguments.
void listen(support::StandInPage& page, const char* method, const char* event, const char* callback)
{
    page.send(method, {{"eventName", event}, {"callbackName", callback}});
}

} // namespace

TEST_F(PageEventsTest, APageHearsItsOwnEventsAsOftenAsItListens)
{
    // Four listeners are registered, "a" twice and one without a callback name. One broadcast then
    // gives three calls in the order of registration, a, b, a, because the nameless listener can't
    // be called.
    for (const char* callback : {"a", "b", "", "a"})
        listen(foreign, "common.event.addEventListener", "news", callback);
    EXPECT_TRUE(foreign.calls.isEmpty());
    foreign.send("common.event.broadcastEvent", {{"eventName", "news"}, {"data", 7}});
    // Neither of these may be heard: the first is sent in another page, and the second differs in
    // case, as event names are compared exactly.
    own.object->eventHandler()->broadcastEventToCurrentWebview("news", "other page");
    foreign.object->eventHandler()->broadcastEventToCurrentWebview("News", "other event");
    const QList<std::pair<QString, QString>> heard{{"a", "7"}, {"b", "7"}, {"a", "7"}};
    EXPECT_EQ(foreign.calls, heard);

    QJsonObject listener{{"eventName", "news"}, {"callbackName", "a"}};
    const QString removeOne = "common.event.removeEventListenerByCallbackName";
    // Both registrations of "a" go at once. Of the four listeners, "b" and the nameless one
    // remain, which is why removing the whole event later counts 2 again.
    EXPECT_EQ(foreign.ask(removeOne, listener)["removedCount"], 2);
    listener["callbackName"] = "";
    // An empty name is an error here and doesn't select the nameless listener.
    EXPECT_EQ(foreign.ask(removeOne, listener), (QJsonObject{{"callstatus", "error"}}));
    EXPECT_EQ(foreign.ask("common.event.removeEventListener", listener)["removedCount"], 2);
    EXPECT_EQ(foreign.ask("common.event.removeEventListener", listener)["removedCount"], 0);

    // A listener that was registered through a Base64 request gets its events in Base64, too, here
    // the UTF-8 bytes of "ä".
    const QByteArray request = R"({"method": "common.event.addEventListener",
                                   "params": {"eventName": "news", "callbackName": "encoded"}})";
    foreign.object->fromJSAsynCallBase64(request.toBase64());
    QCoreApplication::sendPostedEvents();
    foreign.object->eventHandler()->broadcastEventToCurrentWebview("news", "ä");
    EXPECT_EQ(foreign.texts("encoded"), QStringList(QByteArray("ä").toBase64()));
}

TEST_F(PageEventsTest, AForeignPageCanListenHoweverOftenItHasBeenReloaded)
{
    // Each round stands for a reload that registers the same listener again. The number kept must
    // stay below 300, yet the listener added afterwards must still be heard, so newcomers can't
    // simply be turned away.
    for (int i = 0; i < 300; ++i)
        listen(foreign, "common.event.addEventListener", "news", "old");
    listen(foreign, "common.event.addEventListener", "last", "new");
    for (const char* const event : {"news", "last"})
        foreign.object->eventHandler()->broadcastEventToCurrentWebview(event, "7");
    EXPECT_LT(foreign.texts("old").size(), 300) << "a single event could keep the program busy";
    EXPECT_EQ(foreign.texts("new"), QStringList("7"));
}

TEST_F(PageEventsTest, ListenersEndWhenAnotherSiteIsLoaded)
{
    listen(own, "common.event.addEventListener", "news", "a");
    listen(own, "common.globalevent.addListener", "news", "a");
    // The new address stands for a visit to another site. The check at the end covers both
    // moments: nothing is heard there, nor after returning, so the listeners are gone and not just
    // paused.
    own.address = support::ForeignPage;
    own.object->eventHandler()->broadcastEventToCurrentWebview("news", "secret");
    foreign.object->globalEventHandler()->notifyAll("news", "secret");
    QCoreApplication::sendPostedEvents();
    own.address = support::OwnPage;
    own.object->eventHandler()->broadcastEventToCurrentWebview("news", "secret");
    EXPECT_TRUE(own.calls.isEmpty());
}

TEST_F(PageEventsTest, GlobalEventsReachAllOfTheSuitesPagesAfterTheCall)
{
    auto other = std::make_unique<support::StandInPage>();
    // The page own is listed twice and therefore hears every notification twice.
    for (support::StandInPage* page : {&own, other.get(), &own})
        listen(*page, "common.globalevent.addListener", "news", "a");
    const QJsonObject event{{"eventName", "news"}, {"data", "text"}, {"callbackName", "a"}};
    // The refusal comes with callstatus "ok", so a caller has to look at "error". The later checks
    // also show that the foreign page's removeListener left the suite's listeners alone.
    for (const char* method : {"addListener", "notifyAll", "removeListener"})
        EXPECT_EQ(foreign.ask(QString("common.globalevent.") + method, event),
                  (QJsonObject{{"callstatus", "ok"}, {"error", "lackSecurityPrivilege"}}));

    // Nothing is delivered within notifyAll itself; both notifications wait for sendPostedEvents
    // and then arrive in the order sent.
    other->object->globalEventHandler()->notifyAll("news", "native");
    EXPECT_TRUE(own.calls.isEmpty());
    own.send("common.globalevent.notifyAll", event);
    QCoreApplication::sendPostedEvents();
    EXPECT_EQ(own.texts("a"), (QStringList{"native", "native", "text", "text"}));
    EXPECT_EQ(other->texts("a"), (QStringList{"native", "text"}));

    // This page is destroyed while still registered, so the later notification has to pass over
    // it. A single removeListener ends both registrations of own.
    other.reset();
    own.send("common.globalevent.removeListener", event);
    own.calls.clear();
    own.object->globalEventHandler()->notifyAll("news", "late");
    QCoreApplication::sendPostedEvents();
    EXPECT_TRUE(own.calls.isEmpty());
}

TEST_F(PageEventsTest, PagesOfOtherSitesMaySendLongEvents)
{
    // Half the limit leaves room for the JSON around the data. Twice that reaches the limit by
    // itself, so the request as a whole exceeds it.
    const QString data(corvane::limits::LongestMessage / 2, 'x');
    foreign.object->eventHandler()->addEventListener("long", "hear", false);
    foreign.ask("common.event.broadcastEvent", {{"eventName", "long"}, {"data", data}});
    EXPECT_EQ(foreign.texts("hear"), QStringList(data));
    EXPECT_EQ(foreign.ask("common.event.broadcastEvent", {{"data", data + data}})["errormsg"],
              "input json too long");
}

TEST_F(PageEventsTest, APageTellsTheWindowAroundItOfItsModalLayer)
{
    QList<std::pair<bool, QColor>> told;
    QObject::connect(foreign.object->webNotifyHandler(), &KxJSApiWebNotifyHandler::modalStatusNotified,
                     [&](bool modal, const QColor& color) { told << std::pair(modal, color); });
    // An answer without an error message counts as "ok".
    const auto answer = [&](const char* name, const QJsonObject& data) {
        return foreign.ask("common.webnotify.notify", {{"notifyName", name}, {"data", data}})["errormsg"]
            .toString("ok");
    };
    // The case of the name doesn't matter, and a missing colour is reported as transparent.
    EXPECT_EQ(answer("Notify.modal.status", {{"modal", 1}}), "ok");
    EXPECT_EQ(answer("notify.modal.status", {{"modal", false}, {"maskColor", "rgba(0, 0, 0, 0.5)"}}), "ok");
    // This notation isn't understood as a colour, but the layer is still announced, with an
    // invalid QColor.
    EXPECT_EQ(answer("notify.modal.status", {{"modal", 1}, {"maskColor", "#000"}}), "ok");
    EXPECT_EQ(answer("notify.modal.status", {{"maskColor", "rgba(0, 0, 0, 0.5)"}}), "notify invalid");
    EXPECT_EQ(answer("notify.other", {{"modal", 1}}), "notify invalid");
    EXPECT_EQ(answer("", {}), "notify name empty");
    EXPECT_EQ(foreign.ask("common.webnotify.notify")["errormsg"], "input json invalid");
    // Only the first three notifications were accepted; a refused one must not emit the signal.
    ASSERT_EQ(told.size(), 3);
    EXPECT_EQ(told[0], std::pair(true, QColor(Qt::transparent)));
    EXPECT_FALSE(told[1].first);
    // An alpha kept in steps of 1/255 can't be exactly 0.5, as 128/255 is about 0.502.
    EXPECT_NEAR(told[1].second.alphaF(), 0.5, 0.01);
    EXPECT_FALSE(told[2].second.isValid());
}
