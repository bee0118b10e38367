#include "PageTest.h"

#include "platform/krt/settings.h"
#include "web/jsapi/KxJSApiVekcloudHandler.h"

namespace {

class PageUtilTest : public support::PageTest
{};

} // namespace

TEST_F(PageUtilTest, PagesLearnWhatThereIs)
{
    EXPECT_EQ(own.ask("common.util.getUtilApiVersion")["result"], "1.2");
    const std::pair<const char*, bool> methods[] = {
        {"common.util.support", true}, {"common.util.none", false}, {"none.util.support", false}};
    for (const auto& [method, isThere] : methods)
        EXPECT_EQ(own.ask("common.util.support", {{"api", method}})["result"], isThere) << method;

    const auto isOn = [this](QJsonObject parameters) {
        parameters["funcName"] = "PageSwitch";
        return own.ask("common.util.getFuncSwitchState", parameters)["funcState"];
    };
    const QJsonObject place{{"application", "Elsewhere"}, {"groupNames", QJsonArray{"One", "Two"}}};
    EXPECT_EQ(isOn({}), true);
    EXPECT_EQ(isOn({{"regDefaultValue", false}}), false);
    EXPECT_EQ(isOn({{"regInfo", place}}), false);
    platform::Settings("Software/Halvane/Elsewhere/One/Two").setValue("PageSwitch", true);
    EXPECT_EQ(isOn({{"regInfo", place}}), true);
    EXPECT_EQ(own.ask("common.util.getFuncSwitchState"), (QJsonObject{{"callstatus", "error"}}));

    EXPECT_EQ(own.ask("common.util.isSupported")["errormsg"], "input json param invalid");
    EXPECT_EQ(own.ask("common.util.getEntryControlStatusList",
                      {{"entryPositions", QJsonArray{"menu", "menu"}}})["result"],
              (QJsonObject{{"menu", false}}));
}

TEST_F(PageUtilTest, OnlyOwnPagesLearnHowTheUserHasSetSwitches)
{
    platform::Settings("Software/Halvane/Divive/6.0/Common").setValue("PageSwitch", true);
    const auto isOn = [](support::StandInPage& page, const char* feature) {
        const QJsonArray features{QJsonObject{{"name", feature}, {"default", false}}};
        return page.ask("common.vekcloud.checkFeatureSupport", {{"features", features}})[feature].toBool();
    };
    EXPECT_TRUE(isOn(own, "PageSwitch"));
    EXPECT_FALSE(isOn(foreign, "PageSwitch"));
    foreign.object->findChild<KxJSApiVekcloudHandler*>()->setFeatureSupport("Own",
                                                                            [](auto...) { return true; });
    EXPECT_TRUE(isOn(foreign, "Own")) << "the program has registered it for pages";
    EXPECT_TRUE(isOn(foreign, "WriteLog")) << "it is the same for every user";
}
