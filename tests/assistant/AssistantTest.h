#pragma once

#include "jsapi/PageTest.h"
#include "support/JsonPath.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

// Tests with pages of a program whose assistant uses the test servers.

struct ServedProgram
{
    ServedProgram() { support::writeProductFile(servers.productText()); }

    support::LocalServers servers;
};

class AssistantTest : protected ServedProgram, public support::PageTest
{
protected:
    // Waits for count calls of the page's function and returns their arguments.
    QList<QJsonObject> answers(int count, const QString& function = "got")
    {
        EXPECT_TRUE(waitFor([&] { return own.texts(function).size() >= count; }));
        QList<QJsonObject> all;
        for (const QString& text : own.texts(function))
            all << support::StandInPage::parsed(text);
        return all;
    }
};
