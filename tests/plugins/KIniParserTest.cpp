#include "plugins/lists/KIniParser.h"

#include <gtest/gtest.h>

TEST(KIniParser, ReadsSectionsKeysAndCommentsAsTheyStand)
{
    KIniParser parser("early=1\r\n; ver=0\r\n  [pluginmgr]  \r\nver= 7 \r\nver =8\r\n#a=b=c\r\n[broken\r\n"
                      "[x=y]\r\n[other]\r\nver=9\r\n=nameless\r\none=1\ntwo=2");
    const struct
    {
        const char* section;
        const char* key;
        const char* value;
    } cases[] = {
        {"", "early", "1"},           {"pluginmgr", "ver", " 7"}, {"pluginmgr", "ver ", "8"},
        {"pluginmgr", "#a", "b=c"},   {"other", "ver", "9"},      {"other", "", "nameless"},
        {"other", "one", "1\ntwo=2"}, {"x=y", "ver", ""},         {"Other", "ver", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(parser.value(c.section, c.key), c.value) << c.section << '/' << c.key;

    parser.section("other").clear();
    EXPECT_EQ(parser.value("other", "ver"), "");
    parser.parse();
    EXPECT_EQ(parser.section("other").size(), 3u);
}
