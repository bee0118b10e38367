#include "platform/Settings.h"

#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <gmock/gmock.h>

#include <QRect>
#include <QSize>

TEST(Settings, OneTreeWhateverWayLeadsToAKeyAndHoweverItIsWritten)
{
    krt::KCommonSettings().setValue("DisableMavLog", 1);

    platform::Settings byApplication(QSettings::UserScope, "Halvane", "Divive");
    byApplication.beginGroup("6.0/common");
    EXPECT_EQ(byApplication.value("disablemavlog"), QVariant(1));
    EXPECT_EQ(platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\Common").value("disableMAVlog"),
              QVariant(1));
    EXPECT_EQ(krt::settings::queryString(QSettings::UserScope, "Software\\Halvane\\Divive\\6.0\\Common",
                                         "disablemavlog"),
              "1");
}

TEST(Product, TheShippedFileAnswers)
{
    EXPECT_TRUE(krt::product::getFuncSwitchState("WriteLog", false, {}));
    EXPECT_FALSE(krt::product::getFuncSwitchState("EnableEntCloudConfigModule", true, {}));
    EXPECT_TRUE(krt::product::getFuncSwitchState("neverHeardOf", true, {}));
}
