#include "services/account/privileges/KPrivilegeResource.h"
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"

namespace {

using ::testing::ElementsAre;
using ::testing::Pair;

class KPrivilegeResourceTest : public support::GuiTest
{
protected:
    support::ShippedSkin skin;
};

TEST_F(KPrivilegeResourceTest, ReturnsTextsAndIconsByName)
{
    EXPECT_EQ(KPrivilegeResource::getCommonText("doc_check"), "Checks of documents");
    EXPECT_EQ(KPrivilegeResource::getCommonText("nothing"), "");
    EXPECT_FALSE(KPrivilegeResource::getCommonIcon("doc_check").pixmap(24).isNull());
    EXPECT_TRUE(KPrivilegeResource::getCommonIcon("nothing").isNull());
    EXPECT_EQ(KPrivilegeResource::getResourcePath("../product.ini", KPrivilegeResource::Picture), "");
}

TEST_F(KPrivilegeResourceTest, ConfigurationsComeLaterAndNotToWhoIsGone)
{
    std::vector<std::pair<OrRinStatus, int>> answers;
    const auto note = [&](OrRinStatus status, const QList<QJsonObject>& found) {
        answers.emplace_back(status, found.size());
    };
    auto gone = std::make_unique<QObject>();
    QObject receiver;
    EXPECT_TRUE(KPrivilegeResource::getOrRinConfigAsync("ai_points", "test", gone.get(), note));
    EXPECT_TRUE(KPrivilegeResource::getOrRinConfigAsync("ai_points", "test", &receiver, note));
    EXPECT_TRUE(KPrivilegeResource::getOrRinConfigAsync("nothing", "test", &receiver, note));
    EXPECT_FALSE(KPrivilegeResource::getOrRinConfigAsync("ai_points", "test", nullptr, note));
    EXPECT_TRUE(answers.empty());
    gone.reset();
    ASSERT_TRUE(waitFor([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, ElementsAre(Pair(OrRinStatus::Success, 1), Pair(OrRinStatus::DataInvalidate, 0)));
}

} // namespace
