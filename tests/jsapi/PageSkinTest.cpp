// Tests of pages' calls about the program's look.

#include "PageTest.h"

#include "platform/WholeFile.h"
#include "support/ShippedSkin.h"
#include "ui/theme/CurrentSkin.h"

#include <QTemporaryDir>

namespace {

// Tests with a skin that is loaded before the pages, as in any program.
class PageSkinTest : public support::HostTest
{
protected:
    PageSkinTest() { skin->setParent(&application); }

    const QJsonObject config(const char* method, const QJsonObject& asked)
    {
        const QString text = QJsonDocument(asked).toJson();
        const QJsonObject answer = page.ask(QString("common.skin.") + method, {{"config", text}});
        return QJsonDocument::fromJson(answer["result"]["data"].toString().toUtf8()).object();
    }
    QJsonValue valueOf(const char* method, const QJsonValue& fallback)
    {
        return config(method, {{"btn", QJsonObject{{"p", fallback}}}})["btn"]["p"];
    }

    support::ShippedSkin* const skin = new support::ShippedSkin;
    support::StandInPage page{support::ForeignPage};
    const QTemporaryDir folder;
};

} // namespace

TEST_F(PageSkinTest, PrefersThePagesThemeThenTheSkin)
{
    const QString file = folder.filePath("page.xml");
    ASSERT_TRUE(platform::writeWholeFile(file, QByteArray(R"(<kuip><theme><style class="btn_2018white">
        <color name="bg" value="#FF000080"/><hint name="r" value="7"/></style></theme></kuip>)")));
    const QColor canvas = KDrawHelper::getColorFromTheme("CommonThemePalette", "canvas", QColor());
    ASSERT_TRUE(canvas.isValid());
    page.object->setProperty("skinConfigPath", file);
    const QJsonObject answer =
        config("getSkinConfig", {{"btn", QJsonObject{{"bg", "#fff"}, {"r", 4}, {"x", "abc"}}},
                                 {"CommonThemePalette", QJsonObject{{"canvas", "#123456"}}},
                                 {"none", 1}});
    EXPECT_EQ(answer["btn"].toObject(),
              (QJsonObject{{"bg", "rgba(255, 0, 0, 0.501961)"}, {"r", "7"}, {"x", "abc"}}));
    EXPECT_EQ(answer["CommonThemePalette"]["canvas"],
              QString("rgba(%1, %2, %3, 1)").arg(canvas.red()).arg(canvas.green()).arg(canvas.blue()));
    EXPECT_EQ(answer["none"].toObject(), QJsonObject());
    EXPECT_EQ(page.ask("common.skin.getSkinConfig")["result"]["data"], "");
}

TEST_F(PageSkinTest, ValuesHaveTheFormThatPagesRead)
{
    EXPECT_EQ(valueOf("getSkinHintConfig", "abc"), "0");
    EXPECT_EQ(valueOf("getSkinColorConfig", "abc"), "abc");
    EXPECT_EQ(valueOf("getSkinGradientConfig", "linear-gradient(red,blue)"),
              R"({"coordinateMode":"LogicalMode","finalStop":{"x":1.0,"y":1.0},"spread":"PadSpread",)"
              R"("start":{"x":0.0,"y":0.0},"stops":null,"type":"LinearGradient"})");
}

TEST_F(PageSkinTest, PagesHearOfAnotherSkinAndAskForIt)
{
    EXPECT_EQ(page.ask("common.skin.isDarkSkin")["result"].toObject(),
              (QJsonObject{{"isDarkSkin", false}, {"skinName", "2018white"}}));
    page.send("common.event.addEventListener",
              {{"eventName", "event.skin.change"}, {"callbackName", "changed"}});
    skin->switchSkin("2018white_dark", false);
    ASSERT_TRUE(waitFor([&] { return !page.texts("changed").isEmpty(); }));
    EXPECT_EQ(page.ask("common.skin.isDarkSkin")["result"]["isDarkSkin"], true);
    EXPECT_EQ(page.ask("common.skin.getCurrentSkinName")["result"]["skinName"], "2018white_dark");
}

TEST_F(PageSkinTest, IconsAreFoundByFileAndByName)
{
    const auto icons = [this](const QJsonArray& files, bool all = false) -> const QJsonArray {
        const QJsonObject answer = page.ask("common.skin.getFileTypeIconInfo",
                                            {{"fileIdentify", files}, {"retrieveFullExtList", all}});
        return QJsonDocument::fromJson(answer["data"].toString().toUtf8())["fileIconList"].toArray();
    };
    const QJsonArray two = icons({"DOCX", "doc"});
    ASSERT_EQ(two.size(), 1);
    EXPECT_EQ(two[0]["suffix"], "docx;doc");
    EXPECT_TRUE(icons({"doc"}, true)[0]["suffix"].toString().split(';').contains("docx"));
    const QJsonArray all = icons({"pdf", "all"});
    EXPECT_GT(all.size(), 5);
    // Entries for kinds of folders have no suffix.
    const auto folder = std::find_if(all.begin(), all.end(), [](const QJsonValue& icon) {
        return icon["suffix"] == "" && icon["online"] == "0";
    });
    ASSERT_TRUE(folder != all.end());
    EXPECT_EQ(icons({QJsonObject{{"type", (*folder).toObject()["type"]}}}), QJsonArray{*folder});
    EXPECT_EQ(page.ask("common.skin.getFileTypeIconInfo", {{"fileIdentify", QJsonArray{"none"}}})["result"],
              "error");

    const QJsonObject known{{"name", "branch_expand_s_24"}, {"width", 16}, {"height", 16}};
    const QJsonObject answer =
        page.ask("common.skin.getSkinIconPathInfo",
                 {{"icons", QJsonArray{known, QJsonObject{{"name", "none"}}, QJsonObject()}}});
    EXPECT_EQ(answer["data"][0]["path"], "skinimg://skin/icon/defaultThemeArea/16/16/branch_expand_s_24");
    EXPECT_EQ(answer["data"][1]["path"], "");
    EXPECT_EQ(answer["data"].toArray().size(), 2);
}
