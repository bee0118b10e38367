#include "platform/AddressForLog.h"

#include <gtest/gtest.h>

TEST(AddressForLog, LeavesOutWhatCanHoldSessions)
{
    const struct
    {
        const char* address;
        const char* logged;
    } cases[] = {
        {"https://anna:secret@drive.test:444/a%20b/list?session=1#code=2", "https://drive.test:444/a b/list"},
        {"file:///usr/share/page.html?id=1", "file:///usr/share/page.html"},
        {"about:blank", "about:blank"},
        {"data:text/html,<p>letter</p>", "data:"},
        {"javascript:send('letter')", "javascript:"},
        {"", ""},
    };
    for (const auto& [address, logged] : cases)
        EXPECT_EQ(platform::addressForLog(QString(address)), logged);
}
