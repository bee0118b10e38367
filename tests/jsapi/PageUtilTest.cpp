#include "PageTest.h"

#include "platform/krt/settings.h"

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
