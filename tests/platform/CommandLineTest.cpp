/*
 * Checks how a command line becomes arguments: blanks and tabs separate, quotes group, backslashes
 * are special only in front of a quote, and shell characters such as $ or ; stay plain text.
 */
#include "platform/CommandLine.h"

#include <gmock/gmock.h>

TEST(CommandLine, SplitsByBlanksQuotesAndBackslashes)
{
    const struct
    {
        QString line;
        QStringList arguments;
    } cases[] = {
        {"", {}},
        {"  one\ttwo  ", {"one", "two"}},
        {R"("a b" c"d e"f "")", {"a b", "cd ef", ""}},
        {R"(C:\folder\ "x\\" \"q\" \\\"r)", {R"(C:\folder\)", R"(x\)", R"("q")", R"(\"r)"}},
        {"$HOME `id` ;rm *", {"$HOME", "`id`", ";rm", "*"}},
        {R"(end\)", {R"(end\)"}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(platform::splitCommandLine(c.line), c.arguments) << qPrintable(c.line);
}
