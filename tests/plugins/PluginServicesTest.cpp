#include "core/UsageEvents.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KPluginVersion.h"
#include "plugins/services/kpluginplatformutil.h"
#include "plugins/services/kpluginurlutil.h"
#include "services/domains/KDomainMgr.h"
#include "support/HostTest.h"

#include <QFileInfo>

namespace {

using PluginServicesTest = support::HostTest;

TEST_F(PluginServicesTest, CachesTheProductsAddresses)
{
    using namespace kpluginurlutil;
    const QString uri = "/api/v3/plugins/vek-win-x64/1000/";
    EXPECT_EQ(probeUrlPath(false), uri + "ver");
    EXPECT_EQ(idsUrl(false), QUrl("https://pluginids.halvane.example" + uri + "ids"));
    EXPECT_EQ(flowControlQueryUrl(false), QUrl("https://pluginflow.halvane.example/api/vek-win-x64/v2/ask"));
    EXPECT_EQ(flowControlReportUrl(false),
              QUrl("https://pluginflowrt.halvane.example/api/vek-win-x64/v2/report"));
    EXPECT_EQ(idlePolicyUrl(false),
              QUrl("https://pluginidle.halvane.example/kflow/idle/vek-win-x64/v2/plugin/6.0.0/idle.jsx"));
    EXPECT_EQ(channelCdnSlaveDomain1(false), "plugincdn1.halvane.example");
    EXPECT_EQ(pluginPackageCdnDomain2(false), "pluginpackagecdn2.halvane.example");

    krt::KCommonSettings settings;
    settings.beginGroup("PluginMgr/channelV3");
    settings.setValue("slaveDomain1", "own.example/");
    settings.setValue("idsUrl", "https://own.example");
    settings.setValue("baseUri", "/own/");
    EXPECT_EQ(channelCdnSlaveDomain1(false), "plugincdn1.halvane.example");
    EXPECT_EQ(channelCdnSlaveDomain1(true), "own.example/");
    EXPECT_EQ(idsUrlFromCache("user"), QUrl("https://own.example" + uri + "ids"));
    EXPECT_EQ(idsUrl(true), QUrl("https://own.example/own/ids"));
    EXPECT_EQ(probeUrlPath(false), "/own/ver");
    EXPECT_EQ(channelCdnSlaveDomain2FromCache("user"), "plugincdn2.halvane.example");
    EXPECT_EQ(channelCdnMasterDomainFromCache(""), "");
}

TEST_F(PluginServicesTest, PathsNameProductPlatformAndVersion)
{
    using namespace kpluginplatformutil;
    const QString list = getAbsolutePluginPlatformPath(PluginPlatformPath::ListV3, true);
    EXPECT_EQ(list, krt::dirs::halvaneHome() + "/vek/addons/listV3/win-x64/6.0.0");
    EXPECT_TRUE(QFileInfo(list).isDir());
    EXPECT_EQ(getAbsolutePluginPlatformPath(PluginPlatformPath(5), true), "");
    EXPECT_EQ(getPlgxIndexIniSourceSitePath(), "/plugin/vek/addons/list/win-x64/6.0.0/_plgpack/index.ini");
    EXPECT_TRUE(isForbidDispatchPluginPlatform());
}

struct Rates : corvane::IUsageEventReceiver
{
    Rates() { corvane::setUsageEventReceiver(this); }
    ~Rates() override { corvane::setUsageEventReceiver(nullptr); }
    void receiveUsageEvent(const QString&, const corvane::UsageValues& values, int oneIn) override
    {
        heard << values["sr"] + " 1/" + QString::number(oneIn);
    }

    QStringList heard;
};

TEST(KPluginReport, OnlyFrequentReportsAreThinnedOut)
{
    constexpr int Failure = 1, Success = 3;
    Rates rates;
    KPluginReport::postPluginsInfo(Success, 1, 7, {});
    KPluginReport::postPluginsInfo(Failure, 5, 7, {});
    KPluginReport::postPluginsInfoSampled(Failure, 5, 7, {});
    KPluginReport::postPluginsInfoSampled(Success, 1, 1, {});
    EXPECT_EQ(rates.heard, QStringList({"7 1/7", "1 1/1", "1 1/1", "1 1/1"}));
    for (int i = 0; i < 1000; ++i)
        KPluginReport::postPluginsInfoSampled(Success, 1, 10, {});
    EXPECT_LT(rates.heard.size(), 500);
    EXPECT_EQ(rates.heard.last(), "10 1/1");
}

TEST(KPluginVersion, IsOrderedByNumbers)
{
    EXPECT_LT(KPluginVersion("1.2.3.4"), KPluginVersion("1.2.10.0"));
    EXPECT_LT(KPluginVersion("1.2.3"), KPluginVersion("0.0.0.1"));
    EXPECT_EQ(KPluginVersion("1.2.3").toString(), "");
    EXPECT_FALSE(KPluginVersion("1..2.3.4") < KPluginVersion("1.2.3.4"));
}

} // namespace
