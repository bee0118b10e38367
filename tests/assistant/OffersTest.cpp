/*
 * Checks the page methods under common.orrin that look up offers and show them in a dialog.
 * Lookups answer through the page's recorded calls, which are cleared between steps so that index
 * 0 belongs to the latest request. Dialogs are found among the application's top-level windows by
 * shownDialog(), and the tests reject them to finish the offer.
 */
#include "AssistantTest.h"

#include "ui/windows/NuvoContentDlg.h"

namespace {

using OffersTest = AssistantTest;

// Returns null when no such dialog is visible, so the result also serves as a condition for
// waitFor(). Hidden dialogs are passed over.
NuvoContentDlg* shownDialog()
{
    for (QWidget* const window : QApplication::topLevelWidgets()) {
        auto* const dialog = qobject_cast<NuvoContentDlg*>(window);
        if (dialog && dialog->isVisible())
            return dialog;
    }
    return nullptr;
}

} // namespace

TEST_F(OffersTest, PagesGetWhatAPlaceIsToShow)
{
    // The list contains empty entries and an unknown code. Both are left out of the result without
    // making the call fail.
    own.send("common.orrin.get", {{"adCode", "ai_points,,none,"}});
    QJsonObject answer = answers(1)[0];
    EXPECT_EQ(answer["callstatus"], "ok");
    EXPECT_EQ(answer["result"].toObject().keys(), QStringList("ai_points"));
    own.calls.clear();
    own.send("common.orrin.get", {{"adCode", "none"}});
    EXPECT_EQ(
        answers(1)[0],
        (QJsonObject{{"callstatus", "false"}, {"errormsg", "EmptyResponse"}, {"result", QJsonObject()}}));

    own.calls.clear();
    own.send("common.orrin.getOrRinConfigAsync", {{"adCode", "none"}, {"from", "test"}});
    answer = answers(1)[0];
    // The same unknown code is reported differently by the two methods: "false" with EmptyResponse
    // above, "fail" with a status name here.
    EXPECT_EQ(answer["callstatus"], "fail");
    EXPECT_EQ(answer["errormsg"], "OrRinStatus::DataInvalidate");
    EXPECT_EQ(own.ask("common.orrin.getOrRinConfigAsync", {{"adCode", "none"}})["errormsg"],
              "call params error");
}

TEST_F(OffersTest, APageLearnsHowTheOfferOfAPrivilegeEnded)
{
    // The page can't choose the object and function that are called.
    const QJsonObject extraData{{"callBackObject", 4711}, {"callBackFunc", "deleteLater"}};
    // The unknown code ends with 2 and needs no dialog, while 0 is expected after the dialog has
    // been rejected.
    for (const auto& [adCode, value] : {std::pair("none", 2), std::pair("ai_points_insufficient", 0)}) {
        own.calls.clear();
        // The direct reply is empty, because the outcome comes later through the function named in
        // callback.
        EXPECT_EQ(
            own.ask("common.orrin.getInsufficientOrRinConfig",
                    {{"adCode", adCode}, {"from", "test"}, {"callback", "heard"}, {"extraData", extraData}}),
            QJsonObject());
        if (value == 0) {
            ASSERT_TRUE(waitFor([] { return shownDialog(); }));
            shownDialog()->reject();
        }
        EXPECT_EQ(answers(1, "heard")[0]["result"], value);
    }
    EXPECT_EQ(own.ask("common.orrin.createOrRinInfoDialog")["errormsg"], "call params error");
}

TEST_F(OffersTest, OnlyTheSuitesPagesLeadToPurchases)
{
    const QJsonObject offer{{"title", "Points"}, {"button_text", "Buy"}, {"jump_type", "pay"}};
    for (const char* const method : {"createOrRinInfoDialog", "openOrRinInfoDialog"})
        EXPECT_EQ(foreign.ask(QString("common.orrin.") + method, offer)["errormsg"], "permission denied.");
    EXPECT_FALSE(shownDialog());
    EXPECT_EQ(own.ask("common.orrin.createOrRinInfoDialog", offer), QJsonObject());
    // There is no wait here, so the dialog has to be visible by the time ask() returns.
    ASSERT_TRUE(shownDialog());
    shownDialog()->reject();
}
