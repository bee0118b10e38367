// Tests for the catalogue's descriptions of entries and widgets.

#include "apps/centre/KAppPropertyParser.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/centre/KAppWidgetFactory.h"
#include "plugins/apps/KAppCommonEntry.h"
#include "support/GuiTest.h"

#include <QDoubleSpinBox>

namespace {

using AppDescriptionsTest = support::GuiTest;

// Makes a new entry for each lookup, so that no case depends on what an earlier one has asked for.
QVariant described(const char* name, const QVariantMap& attributes)
{
    KAppCommonEntry entry;
    entry.setAttrMap(attributes);
    return entry.getProp(name);
}

} // namespace

TEST_F(AppDescriptionsTest, EntriesFindPropertiesByPathsAndInTheExtraMap)
{
    const QVariantMap attributes{{"appId", "sums"},
                                 {"entryId", 42},
                                 {"extra", QVariantMap{{"x", 2}}},
                                 {"group", QVariantMap{{"x", 1}, {"y", QVariantMap{{"z", 5}}}}},
                                 {"posInfo", 1},
                                 {"x", 3}};
    // The x of the extra map, 2, goes before the 3 of the same name outside it. Dots lead down
    // through nested maps, so "group.y.z" gives 5. A path that ends nowhere gives an invalid
    // variant, whether its last part or its first is missing.
    const struct
    {
        const char* key;
        QVariant value;
    } cases[] = {{"appId", "sums"}, {"x", 2}, {"group.x", 1}, {"group.y.z", 5}, {"group.w", {}}, {"w.x", {}}};
    for (const auto& next : cases)
        EXPECT_EQ(described(next.key, attributes), next.value) << next.key;

    KAppCommonEntry entry;
    entry.setAttrMap(attributes);
    // The keys follow the sorted order of the map. Those of the extra map come without a prefix,
    // which is why x is there twice, and nested maps give full paths. The keys entryId and posInfo
    // are left out.
    EXPECT_EQ(entry.getPropKeys(), (QStringList{"appId", "x", "group.x", "group.y.z", "x"}));
    // An icon given as a list of texts is read in two steps: the property gives an identifier made
    // of the key and the entryId, here "appcmd_icon_42", and getIconUrlList finds the addresses
    // under it. A list that holds a number instead gives no property.
    entry.setIconMap({{"icon", QStringList{"u1", "u2"}}, {"other", QVariantList{1}}});
    EXPECT_EQ(entry.getProp("icon"), "appcmd_icon_42");
    EXPECT_EQ(entry.getIconUrlList("appcmd_icon_42"), (QStringList{"u1", "u2"}));
    EXPECT_TRUE(entry.getProp("other").isNull());
    // The method answers with the appId; the 42 from the attributes went into the icon's
    // identifier above.
    EXPECT_EQ(entry.entryId(), "sums");
}

TEST_F(AppDescriptionsTest, PropertiesGetTheTypesThatTheyHave)
{
    QDoubleSpinBox box;
    // The declared type of a property decides the conversion: "2.7" becomes a number, the list a
    // QSize and 7 a text. A name that the widget doesn't declare is kept as a dynamic property.
    KAppPropertyParser(QVariantMap{{"decimals", "1"},
                                   {"minimumSize", QVariantList{80, 60}},
                                   {"specialValueText", 7},
                                   {"unknown", "kept"},
                                   {"value", "2.7"}})
        .parseProperties(&box);
    EXPECT_EQ(box.value(), 2.7);
    EXPECT_EQ(box.minimumSize(), QSize(80, 60));
    EXPECT_EQ(box.specialValueText(), "7");
    EXPECT_EQ(box.property("unknown"), "kept");
    // A size needs both numbers, so a list of one gives an invalid QSize.
    EXPECT_FALSE(KAppPropertyParser::parseAsSize(QVariantList{800}).isValid());
}

TEST_F(AppDescriptionsTest, WidgetsAreMadeFromDescriptions)
{
    QWidget parent;
    // The type chooses the class and isn't set as a property, while mergeLoading is. The names of
    // window attributes are found in upper or lower case.
    const QVariantMap description{{"type", "KAppProxyFrameWidget"},
                                  {"nullParent", true},
                                  {"appId", "sums"},
                                  {"mergeLoading", true},
                                  {"windowAttrs", QStringList{"TOOL", "framelesswindowhint"}}};
    // The test can own the widget because nullParent keeps it from becoming a child of the parent
    // passed here.
    const std::unique_ptr<QWidget> widget(KAppWidgetFactory::createFromVariant(description, &parent));
    const auto* const frame = qobject_cast<KAppProxyFrameWidget*>(widget.get());
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->appId(), "sums");
    EXPECT_EQ(frame->property("mergeLoading"), true);
    EXPECT_FALSE(frame->parent() || frame->property("type").isValid());
    EXPECT_EQ(frame->windowType(), Qt::Tool);
    EXPECT_TRUE(frame->windowFlags() & Qt::FramelessWindowHint);
    EXPECT_FALSE(KAppWidgetFactory::createFromVariant(QVariantMap{{"type", "Nobody"}}, &parent));
}

TEST_F(AppDescriptionsTest, AClassIsKnownAsLongAsItsOwnItemLives)
{
    const auto make = [](QWidget* parent, void*) { return new QWidget(parent); };
    QWidget parent;
    const auto isKnown = [&] { return KAppWidgetFactory::createWidget("Mine", &parent) != nullptr; };
    {
        // An item registers its class when it is made and takes it away when it is destroyed. The
        // end of a copy must not do that, which the inner block checks.
        const KAppWidgetFactoryItem item("Mine", make);
        {
            const KAppWidgetFactoryItem copy = item;
        }
        EXPECT_TRUE(isKnown());
        // A second item takes over the name, so its end makes the class unknown although the first
        // item is still alive.
        auto later = std::make_unique<KAppWidgetFactoryItem>("Mine", make);
        later.reset();
        EXPECT_FALSE(isKnown());
        // This registration belongs to no item. It has the same name and function as the first
        // item's, so the item can't tell by these that it isn't its own.
        KAppWidgetFactory::registerWidget("Mine", make);
    }
    EXPECT_TRUE(isKnown()) << "the item takes away what somebody else has registered since";
}
