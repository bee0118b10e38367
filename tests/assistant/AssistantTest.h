#pragma once

#include "jsapi/PageTest.h"
#include "support/JsonPath.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

// Pages of a program whose assistant speaks to the suite's servers.

struct ServedProgram
{
    ServedProgram() { support::writeProductFile(servers.productText()); }

    support::LocalServers servers;
};

class AssistantTest : protected ServedProgram, public support::PageTest
{
protected:
    // What the page's function was called with, once it was that often.
    QList<QJsonObject> answers(int count, const QString& function = "got")
    {
        EXPECT_TRUE(waitFor([&] { return own.texts(function).size() >= count; }));
        QList<QJsonObject> all;
        for (const QString& text : own.texts(function))
            all << support::StandInPage::parsed(text);
        return all;
    }
};
