#include "ui/draw/KDrawHelperProperty.h"

#include "support/ThemedTest.h"

#include <QStyleOption>

using namespace KDrawHelper;

class KDrawHelperPropertyTest : public support::ThemedTest
{};

TEST_F(KDrawHelperPropertyTest, TheFirstStateThatAppliesNamesTheSuffix)
{
    const QStyle::State enabled = QStyle::State_Enabled;
    const KDrawStateIgnoreOptions none;
    const KDrawStateIgnoreOptions all{true, true, true, true};
    const struct
    {
        QStyle::State state;
        KDrawStateIgnoreOptions ignore;
        const char* name;
    } cases[] = {
        {QStyle::State_Sunken, all, "border-disable"},
        {enabled | QStyle::State_Selected | QStyle::State_Sunken, none, "border-selected"},
        {enabled | QStyle::State_Selected | QStyle::State_Sunken, all, "border"},
        {enabled | QStyle::State_Sunken | QStyle::State_MouseOver, none, "border-down"},
        {enabled | QStyle::State_MouseOver | QStyle::State_HasFocus, none, "border-hover"},
        {enabled | QStyle::State_HasFocus, none, "border-focus"},
        {enabled, none, "border"},
    };
    QStyleOption option;
    for (const auto& c : cases) {
        option.state = c.state;
        EXPECT_EQ(attachPropState("border", &option, c.ignore), QString(c.name)) << int(c.state);
    }
    EXPECT_EQ(attachPropState("border", StateHighlight, all), QString("border-highlight"));
    EXPECT_EQ(attachPropState("border", State(6)), QString("border"));
}

TEST_F(KDrawHelperPropertyTest, PrefixedNamesWinWhereTheThemeHasThem)
{
    QStyleOption hover;
    hover.state = QStyle::State_Enabled | QStyle::State_MouseOver;
    const char* const definedFromLastToFirst[] = {"background", "background-hover", "warn-background",
                                                  "warn-background-hover"};
    QByteArray properties;
    for (const char* name : definedFromLastToFirst) {
        properties +=
            QByteArray("<color name='") + name + "' value='#ff0000'/><hint name='" + name + "' value='1'/>";
        setTheme("<style class='Box'>" + properties + "</style>");
        EXPECT_EQ(tryGetColorPropertyName("Box", "background", "warn-", &hover), QString(name));
        EXPECT_EQ(tryGetHintPropertyName("Box", "background", "warn-", &hover), QString(name));
    }
    EXPECT_EQ(tryGetColorPropertyName("Box", "title", "warn-", &hover), QString("title"));
}
