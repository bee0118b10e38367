/*
 * Reports made without a sink wait for the next one and arrive in order. A sink may report while
 * it is called, and gets nothing more once it is replaced by an empty one.
 */
#include "platform/Diagnostics.h"

#include <gmock/gmock.h>

TEST(Diagnostics, KeepsReportsUntilASinkTakesThemInOrder)
{
    QStringList taken;
    platform::report(platform::Severity::Warning, "settings", "first");
    platform::setReportSink([&](platform::Severity, const QString&, const QString& message) {
        taken << message;
        if (message == "first")
            platform::report(platform::Severity::Info, "sink", "from the sink itself");
    });
    platform::report(platform::Severity::Error, "settings", "second");
    platform::setReportSink({});
    platform::report(platform::Severity::Error, "settings", "kept again");

    EXPECT_EQ(taken, QStringList({"first", "from the sink itself", "second"}));
}
