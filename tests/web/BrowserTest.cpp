#include "CoreTest.h"

namespace {

class BrowserTest : public CoreTest
{};

TEST_F(BrowserTest, ShowsAPageAndTellsOfIt)
{
    const QString url = page("/green", "<title>Green</title><body style='background:#00ff00'>");
    const auto client = open(url);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    EXPECT_EQ(client->loaded, QStringList(url + " 200"));
    EXPECT_TRUE(waitFor([&] { return client->title == "Green"; }));
    QWidget* widget = client->browser->GetHost()->GetWidget();
    EXPECT_TRUE(waitFor([&] { return widget->grab().toImage().pixelColor(200, 150) == QColor(0, 255, 0); }));
}

} // namespace
