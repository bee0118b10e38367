/*
 * Checks how a client loads the script core, how events reach it, how message boxes turn the
 * user's choice into a bool, and how extension names are reserved. The core is shared: once one
 * client has loaded it, the application's own client returns the same pointer. The first two tests
 * therefore begin by expecting a null core. The message box test answers its boxes from a timer
 * while the call under test is still blocked.
 */
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "core/JSCoreEvent.h"
#include "support/HostTest.h"
#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KCoreLocalHandler.h"
#include "web/bridge/jscore/KVekDeprecatedExtentionMgr.h"
#include "web/bridge/jscore/KVekExtentionAPIMgr.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/engine/host/JSCoreEventArgs.h"

#include <QAbstractButton>
#include <QMessageBox>
#include <QTimer>

namespace {

class JsApiClient : public support::HostTest
{};

// Replaces the root setup with a counter, so that a repeated load shows as a number above 1.
class CountingClient : public KCoreJsApiClient
{
public:
    using KCoreJsApiClient::KCoreJsApiClient;
    int rootCount = 0;

protected:
    void InitJsapiRoot() override { ++rootCount; }
};

TEST_F(JsApiClient, LoadsTheCoreOnceWhoeverAsksFirst)
{
    EXPECT_EQ(application.GetComponentJsApiClient("any"), application.GetJsApiClient());
    EXPECT_EQ(application.GetJsApiClient()->GetMavJsCore(), nullptr);
    CountingClient client;
    client.InitMavJsCore();
    client.InitMavJsCore();
    EXPECT_EQ(client.rootCount, 1);
    ASSERT_NE(client.GetMavJsCore(), nullptr);
    EXPECT_EQ(application.GetJsApiClient()->GetMavJsCore(), client.GetMavJsCore());
    EXPECT_EQ(application.GetJSCoreService(), corvane::GetMAVJSCore());
}

TEST_F(JsApiClient, OtherEventsOfTheSameNumberAreLeftAlone)
{
    // The event has the right number but another class, so the number alone must not lead to a
    // cast. sendEvent() delivers at once, which lets the next line check the result without
    // waiting.
    KEventArg1<int> question(JSCoreEvent::Number, 31);
    QCoreApplication::sendEvent(&application, &question);
    EXPECT_EQ(application.GetJsApiClient()->GetMavJsCore(), nullptr);
    // Events for a browser that is deleted are ignored.
    EXPECT_TRUE(application.GetJsApiClient()->GetLocalHandler()->PostJSCoreEvent({}));
    EXPECT_TRUE(waitFor([&] { return application.GetJsApiClient()->GetMavJsCore(); }));
}

TEST_F(JsApiClient, AsksTheUser)
{
    KCoreLocalHandler handler;
    // Chooses the button with that text, or closes the box if the text is empty.
    const auto answer = [&](int type, const QString& choice) {
        QStringList texts;
        // ShowMessageBox() blocks until the box is closed, so the answer is queued first and runs
        // in the box's own event loop. texts and choice are still alive then, because the call
        // hasn't returned.
        QTimer::singleShot(0, [&] {
            auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            ASSERT_NE(box, nullptr);
            texts << box->windowTitle() << box->text();
            for (QAbstractButton* const button : box->buttons()) {
                if (button->text().remove('&') != choice)
                    continue;
                // The buttons of a question are disabled at first, so that typing can't confirm it.
                EXPECT_EQ(button->isEnabled(), type != KJCMessageBox_Question);
                EXPECT_TRUE(waitFor([&] { return button->isEnabled(); }));
                return button->click();
            }
            box->close();
        });
        const bool isAgreed = handler.ShowMessageBox({}, "May it?", KJCMessageBoxType(type), false);
        EXPECT_EQ(texts, QStringList({type == KJCMessageBox_Question ? "" : "alert", "May it?"}));
        return isAgreed;
    };
    EXPECT_TRUE(answer(KJCMessageBox_Warning, "OK"));
    // Closing a warning counts as agreement, whereas closing a question counts as a refusal.
    EXPECT_TRUE(answer(KJCMessageBox_Warning, {}));
    EXPECT_TRUE(answer(KJCMessageBox_Information, "OK"));
    EXPECT_FALSE(answer(KJCMessageBox_Information, "Cancel"));
    EXPECT_TRUE(answer(KJCMessageBox_Question, "是"));
    EXPECT_FALSE(answer(KJCMessageBox_Question, "否"));
    EXPECT_FALSE(answer(KJCMessageBox_Question, {}));
    // This type opens no box and counts as agreement. No timer is queued here, so a box would
    // block the test.
    EXPECT_TRUE(handler.ShowMessageBox({}, "nothing is shown", KJCMessageBoxType(3), false));
}

TEST_F(JsApiClient, AnObjectsNameIsTakenOnce)
{
    KVekExtentionAPIMgr& extentions = KVekExtentionAPIMgr::getInstance();
    EXPECT_EQ(extentions.AddObject("Twice", nullptr), S_OK);
    EXPECT_EQ(extentions.AddObject("Twice", nullptr), E_FAIL);
    EXPECT_EQ(extentions.RemoveObject("Twice"), S_OK);
    EXPECT_EQ(extentions.AddObject("Twice", nullptr), S_OK);
    KVekDeprecatedExtentionMgr& deprecated = KVekDeprecatedExtentionMgr::getInstance();
    EXPECT_EQ(deprecated.AddObject("datamarket", nullptr), S_OK);
    // The two spellings count as one name here, so the second is refused.
    EXPECT_EQ(deprecated.AddObject("Datamarket", nullptr), E_FAIL);
}

} // namespace
