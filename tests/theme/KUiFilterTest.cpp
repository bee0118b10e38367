/*
 * Checks which filter expressions hold and which menu nodes are left out because of them. Both
 * tests first write the product file, and the first one the settings too, since the conditions are
 * compared with these values.
 */
#include "ui/theme/KUiFilter.h"
#include "platform/krt/settings.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QDomDocument>

TEST(KUiFilter, HoldsExpressionsAsTheirConditionsSay)
{
    support::writeProductFile("[Support]\nFoo=true\n[Value/ProductVersionName]\nVersionName=pro\n"
                              "[Value/CommercialCategory]\nisQeVersion=true\n[Filter]\nhidden=true\n");
    krt::KCommonSettings settings;
    settings.setValue("UILanguage", "en_US");
    settings.setValue("UiFilter/OldRibbon", "true");

    // Conditions joined by ";" must all hold, while "|" needs one. They are taken from left to
    // right: "nonsense" in front lets the whole expression hold before platform=mac is looked at,
    // but after platform=mac it comes too late. An empty condition holds, and so does an unknown
    // key; "Lang" is one, as keys depend on case.
    const std::pair<const char*, bool> cases[] = {
        {"", true},
        {"lang=zh_CN, en_US", true},
        {"lang!=zh_CN,en_US", false},
        {"platform=win32;cpuarch=x64", false},
        {"platform=mac|lang=en_US", true},
        {"platform=mac|", true},
        {"platform=mac;nonsense;lang=en_US", false},
        {"nonsense;platform=mac", true},
        {"platform=win32;", true},
        {"someKey=1", true},
        {"Lang=zh_CN", true},
        {"support: Foo =1", true},
        {"SUPPORT:Foo=false", false},
        {"support:Bar!=true", true},
        {"support:RibbonScale=1", true},
        {"reg:OldRibbon=1", true},
        {"reg:NewRibbon=1", false},
        {"category=common", true},
        {"category!=common", false},
        {"category=common,plus", false},
        {"category=common,pro", true},
        {"product:OverseaFlag=TRUE", false},
        {"onlineparam:group:key=", true},
        {"onlinecfg:key=1", false},
        {"onlinecfg=1", true},
        {"patent:Pen=true", false},
        {"isIntranet=false", true},
        {"screenType!=touch", true},
        {"keyboardContains=nothing", false},
    };
    const KUiFilter filter;
    for (const auto& [expression, holds] : cases)
        EXPECT_EQ(filter.isThroughFilter(expression), holds) << expression;
}

TEST(KUiFilter, LeavesOutNodesByExpressionOrByName)
{
    support::writeProductFile("[Filter]\nhidden=true\n");
    QDomDocument document;
    // Here "b" goes because its expression fails and "c" because the product file lists its idKey
    // as hidden. "a" has neither attribute, and "d" passes both checks.
    ASSERT_TRUE(document.setContent(QString("<menu><a/><b filter='platform=mac'/><c idKey='hidden'/>"
                                            "<d filter='platform=win32' idKey='shown'/></menu>")));
    QStringList kept;
    for (QDomElement node = document.documentElement().firstChildElement(); !node.isNull();
         node = node.nextSiblingElement()) {
        if (!KUiFilter().needFilter(node))
            kept << node.tagName();
    }
    EXPECT_EQ(kept, QStringList({"a", "d"}));
}
