#include "core/kuiutil.h"
#include "core/IKPlatformAPIProxy.h"

#include <gmock/gmock.h>

#include <memory>

TEST(FlagTrigger, ClearsTheFlagAndCanOutliveIt)
{
    auto flag = std::make_unique<kuiutil::Flag>(false);
    kuiutil::FlagTrigger outer(flag.get());
    EXPECT_TRUE(*flag);
    {
        kuiutil::FlagTrigger inner(flag.get());
        EXPECT_TRUE(*flag);
    }
    EXPECT_FALSE(*flag);
    flag.reset();
}

TEST(SignalBlocker, NestedScopesRestoreTheOuterState)
{
    for (const bool before : {false, true}) {
        QObject object;
        object.blockSignals(before);
        {
            kuiutil::SignalBlocker outer(&object);
            {
                kuiutil::SignalBlocker inner(&object);
            }
            EXPECT_TRUE(object.signalsBlocked());
        }
        EXPECT_EQ(object.signalsBlocked(), before);
    }
    auto gone = std::make_unique<QObject>();
    kuiutil::SignalBlocker blocker(gone.get());
    gone.reset();
}

TEST(TriggerableValue, IsKeptOrTakenBack)
{
    kuiutil::TriggerableValue<bool> value(true);
    value = false;
    EXPECT_TRUE(value.isChanged());
    EXPECT_TRUE(value.restore());
    EXPECT_TRUE(value);
    EXPECT_FALSE(value.restore());
    value = false;
    EXPECT_TRUE(value.save());
    EXPECT_FALSE(value.save());
    EXPECT_FALSE(value.current());
}

TEST(UiUtilities, ActivateKeysAndThemeClassProperties)
{
    EXPECT_TRUE(kuiutil::isActivateKey(Qt::Key_Enter, false));
    EXPECT_FALSE(kuiutil::isActivateKey(Qt::Key_Space, false));
    EXPECT_TRUE(kuiutil::isActivateKey(Qt::Key_Space, true));
    EXPECT_FALSE(kuiutil::isActivateKey(Qt::Key_A, true));

    QObject object;
    kuiutil::setPropertyByEnum(&object, QStyle::PE_PanelItemViewItem, "KRow");
    kuiutil::setPropertyByEnum(&object, QStyle::PE_PanelItemViewItem, QString());
    EXPECT_EQ(object.property("__k_themeClassName_of_PE_PanelItemViewItem").toString(), "KRow");
    EXPECT_EQ(kuiutil::propertyByEnum(&object, QStyle::PE_PanelItemViewItem), "KRow");
    EXPECT_EQ(kuiutil::propertyByEnum(nullptr, QStyle::PE_PanelItemViewItem), QString());
}

TEST(PlatformAPIProxy, IsOneForTheProcessAndNeutral)
{
    corvane::IKPlatformAPIProxy* proxy = getPlatformAPIProxy();
    EXPECT_EQ(proxy, getPlatformAPIProxy());
    EXPECT_FALSE(proxy->isDarkAppearance() || proxy->isLightAppearance());
    EXPECT_TRUE(proxy->flagA() && proxy->flagB());
    proxy->setFlagA(false);
    EXPECT_FALSE(getPlatformAPIProxy()->flagA());
}
