#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDataStream>
#include <QDirIterator>
#include <QTemporaryDir>

using namespace KDrawHelper;

namespace {

class ShippedIconsTest : public support::GuiTest
{
protected:
    static QImage picture(const QIcon& icon, int side = 16, QIcon::Mode mode = QIcon::Normal,
                          QIcon::State state = QIcon::Off)
    {
        return icon.pixmap(QSize(side, side), mode, state).toImage();
    }

    support::ShippedSkin skin;
};

TEST_F(ShippedIconsTest, WidgetsFindTheIconsThatTheyAskFor)
{
    const QHash<QString, QVector<IconDimension>> names = {
        {"checkbox", {IconDimensionMedium}},
        {"checkbox_semiselect", {IconDimensionMedium}},
        {"radiobutton", {IconDimensionMedium}},
        {"combobox_stroke_check", {IconDimensionMedium}},
        {"menu_stroke_right_arrow", {IconDimensionMedium}},
        {"button_stroke_arrow", {IconDimensionSmall}},
        {"dialogbox_close_s_16", {IconDimensionAny}},
        {"checkbox_highlight", {IconDimensionMedium}},
        {"checkbox_highlight_semiselect", {IconDimensionMedium}},
        {"radiobutton_highlight", {IconDimensionMedium}},
        {"button_stroke_arrow_highlight", {IconDimensionSmall}},
        {"button_stroke_arrow_white", {IconDimensionSmall}},
        {"button_stroke_plus", {IconDimensionLarge}},
        {"editor_stroke_show", {IconDimensionLarge}},
        {"resizing_indicator", {IconDimensionSmall}},
        {"spinbox_stroke_plus_m_12", {IconDimensionAny}},
        {"spinbox_stroke_downarrow_l_8", {IconDimensionAny}},
        {"branch_expand", {IconDimensionSmall}},
        {"branch_collapse", {IconDimensionSmall}},
        {"reminder_surface_information", {IconDimensionAny, IconDimensionLarge}},
        {"reminder_surface_warning", {IconDimensionAny, IconDimensionLarge}},
        {"reminder_surface_error", {IconDimensionAny, IconDimensionLarge}},
        {"reminder_surface_question", {IconDimensionAny, IconDimensionLarge}},
        {"reminder_surface_success", {IconDimensionAny, IconDimensionLarge}},
        {"reminder_surface_waiting", {IconDimensionAny, IconDimensionLarge}},
    };
    const auto expectIcon = [](const QString& name, IconDimension dimension) {
        removeIcon(name);
        const QIcon icon = loadIcon(name, nullptr, dimension);
        EXPECT_FALSE(icon.availableSizes().isEmpty()) << name.toStdString();
        EXPECT_FALSE(picture(icon, 24).isNull()) << name.toStdString();
    };
    for (auto name = names.begin(); name != names.end(); ++name) {
        for (const IconDimension dimension : *name) {
            expectIcon(name.key(), dimension);
            if (!name.key().contains("highlight") && !name.key().contains("white") &&
                !name.key().startsWith("branch") && !name.key().startsWith("reminder"))
                expectIcon("clean_" + name.key(), dimension);
        }
    }
}

TEST_F(ShippedIconsTest, AreWholeInEverySizeAndLook)
{
    int count = 0;
    for (QDirIterator files(":/shared/corvane"); files.hasNext(); ++count) {
        const QString name = QFileInfo(files.next()).completeBaseName();
        const QImage normal = picture(loadIcon(name));
        ASSERT_FALSE(normal.isNull()) << name.toStdString();
        EXPECT_NE(picture(loadIcon(name), 16, QIcon::Disabled), normal) << name.toStdString();
    }
    EXPECT_GT(count, 100);
}

TEST_F(ShippedIconsTest, ComeThroughAStreamAsWhenARowIsDragged)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath("red.png");
    QImage red(16, 16, QImage::Format_RGB32);
    red.fill(Qt::red);
    ASSERT_TRUE(red.save(file));
    const auto streamed = [](const QIcon& icon) {
        QByteArray data;
        QDataStream out(&data, QIODevice::WriteOnly);
        out << QVariant(icon) << 7;
        QDataStream stream(data);
        QVariant result;
        int next = 0;
        stream >> result >> next;
        EXPECT_EQ(next, 7);
        return result.value<QIcon>();
    };
    const QIcon check = loadIcon("combobox_stroke_check");
    EXPECT_TRUE(picture(streamed(loadIcon("missing"))).isNull());
    for (const QIcon& icon : {check, bindIconStyleColor(check, "NuvoButton_White_IconColor"),
                              loadFullPathIcon(file), loadIcoIcon(file), check})
        EXPECT_EQ(picture(streamed(icon)), picture(icon));
    QByteArray data;
    QDataStream out(&data, QIODevice::WriteOnly);
    out << check;
    QDataStream in(data);
    QString key;
    in >> key;
    EXPECT_EQ(key, "QPixmapIconEngine") << "other programs must be able to read it, too";
}

TEST_F(ShippedIconsTest, TakeTheColorsOfEachSkin)
{
    const QIcon check = loadIcon("combobox_stroke_check");
    const QIcon box = loadIcon("checkbox", nullptr, IconDimensionMedium);
    const QImage lightCheck = picture(check);
    const QImage lightBox = picture(box);
    EXPECT_NE(picture(box, 16, QIcon::Normal, QIcon::On), lightBox);
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_NE(picture(check), lightCheck);
    EXPECT_LT(picture(box).pixelColor(8, 8).lightness(), 100);
    ASSERT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_EQ(picture(check), lightCheck);
    EXPECT_EQ(picture(box), lightBox);
}

} // namespace
