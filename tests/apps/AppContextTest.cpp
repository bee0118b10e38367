/*
 * Checks how KAppContext turns command-line text into a map of switches and back, and how a whole
 * context is copied. Reading is tested first by itself; the second test then relies on it, as it
 * reads back what switchMapToString has written.
 */
#include "plugins/apps/KAppContext.h"

#include <gmock/gmock.h>

TEST(AppContextTest, ReadsAllFormsOfSwitches)
{
    // A name starts after / or - and ends at the first = or :, so "/a=x=y" gives a the value
    // "x=y". Of duplicates the last wins, but a and A are two names. Without a value the = stays
    // in the name, as in "k=".
    const struct
    {
        const char* line;
        QVariantMap switches;
    } cases[] = {
        {"/a=1 -b:2 /c", {{"a", "1"}, {"b", "2"}, {"c", ""}}},
        {"/a=x=y /url=http://host:1", {{"a", "x=y"}, {"url", "http://host:1"}}},
        {"/a=1 /a=2 /A=3", {{"a", "2"}, {"A", "3"}}},
        {"/k=", {{"k=", ""}}},
        {"/=v /=value x=1 / plain", {}},
        {R"("/p=two words" /q="three more words")", {{"p", "two words"}, {"q", "three more words"}}},
        {"", {}},
    };
    for (const auto& next : cases)
        EXPECT_EQ(KAppContext::stringToSwitchMap(next.line), next.switches) << next.line;
}

TEST(AppContextTest, WrittenSwitchesComeBackAsTheyWere)
{
    EXPECT_EQ(KAppContext::switchMapToString({{"a", 1}, {"b", ""}}), " /a=1 /b");
    // The space makes the whole switch quoted. The closing quote comes before the last backslash,
    // because \" would read as a quote inside the value.
    EXPECT_EQ(KAppContext::switchMapToString({{"p", R"(C:\My files\)"}}), R"( "/p=C:\My files"\)");
    EXPECT_EQ(KAppContext::switchMapToString({}), "");
    // These values hold what quoting can break: quotes, backslashes before a quote or at the end,
    // and white space. If the fourth ended its quotes too early, a switch named evil would appear
    // in the map.
    for (const char* value : {R"(C:\My files\)", R"(say "no")", R"(a\"b)", R"(a\\" /evil=1 ")", R"(\)",
                              "tab\there", R"(C:\x\)"}) {
        const QVariantMap switches{{"one", value}, {"two", "2"}};
        EXPECT_EQ(KAppContext::stringToSwitchMap(KAppContext::switchMapToString(switches)), switches)
            << value;
    }
}

TEST(AppContextTest, CopiesHaveEverythingAndTravelInVariants)
{
    QObject host;
    KAppContext context(&host);
    context.host = &host;
    context.args = {{"a", 1}};
    context.extArgs = {{"b", 2}};
    context.src = "menu";
    context.cmdLine = "/c";
    context.appId = "sums";
    context.entrance = 3;
    // The way through a QVariant copies the context, so a field that its copying leaves out fails
    // one of the checks below.
    const auto copy = QVariant::fromValue(context).value<KAppContext>();
    EXPECT_EQ(copy.host, &host);
    EXPECT_EQ(copy.args, context.args);
    EXPECT_EQ(copy.extArgs, context.extArgs);
    EXPECT_EQ(copy.src + copy.cmdLine + copy.appId, "menu/csums");
    EXPECT_EQ(copy.entrance, 3);
    EXPECT_EQ(copy.parent(), nullptr) << "its owner is whoever copied it";
}
