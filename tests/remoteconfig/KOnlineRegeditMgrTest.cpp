#include "platform/Settings.h"
#include "services/remoteconfig/KRunableOnlineRegedit.h"

#include <gtest/gtest.h>

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

const QString Path = "HKEY_CURRENT_USER/Software/Quokka/6.0/Common";

void push(const QByteArray& items, int secondsLeft = 100)
{
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    const QJsonObject message = {
        {"msg_time", QString("%1,%2").arg(now - 100).arg(now + secondsLeft)},
        {"msg_regedits", QJsonArray{QJsonObject{{"path", "Quokka.6.0\\Common"},
                                                {"path_value", QJsonDocument::fromJson(items).array()}}}}};
    // Replaces "~~" with two bytes that aren't valid UTF-8 and that mean a dot.
    const QByteArray text = QJsonDocument(message).toJson().toPercentEncoding().replace("%7E%7E", "%A1%A4");
    KRunableOnlineRegedit(QString::fromLatin1(text).replace("~~", "%A1%A4")).run();
}

TEST(OnlineRegedit, SetsAndDeletesWhatAMessageNames)
{
    platform::Settings settings(Path);
    settings.setValue("old/gone", 1);
    settings.setValue("old/stays", 1);
    push(R"([{"key":"a.b","action":"M","value":"7","type":"number"},
             {"key":"on","action":"M","value":true,"type":"bool"},
             {"key":"text","action":"M","value":"x1","type":"string","regular":"[a-z]\\d"},
             {"key":"other","action":"M","value":"x12","type":"string","regular":"[a-z]\\d"},
             {"key":"kind","action":"M","value":"x","type":"colour"},
             {"key":"with~~dot","action":"M","value":"x","type":"string"},
             {"key":"old.gone","action":"D"},
             {"key":"..","action":"D"}])");
    EXPECT_EQ(settings.value("a/b"), 7);
    EXPECT_EQ(settings.value("on"), true);
    EXPECT_EQ(settings.value("text"), "x1");
    EXPECT_EQ(settings.value("with.dot"), "x");
    EXPECT_FALSE(settings.contains("other"));
    EXPECT_FALSE(settings.contains("kind"));
    EXPECT_FALSE(settings.contains("old/gone"));
    EXPECT_TRUE(settings.contains("old/stays")) << "dots alone don't mean everything";
}

TEST(OnlineRegedit, MessagesHaveTheirTime)
{
    push(R"([{"key":"late","action":"M","value":1,"type":"number"}])", -50);
    EXPECT_FALSE(platform::Settings(Path).contains("late"));
}

} // namespace
