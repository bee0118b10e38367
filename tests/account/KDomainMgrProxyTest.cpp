#include "services/account/KDomainMgrProxy.h"
#include "support/HostTest.h"

namespace {

constexpr char Configuration[] = R"({"version": "9", "services": [{"name": "drive", "servings": [
    {"zoneGroup": "DEFAULT", "addresses": {"ROOT": {"scheme": "https", "host": "files.company.example"}}}]}]})";

class KDomainMgrProxyTest : public support::HostTest
{
protected:
    kacctoutsdk::KDomainMgrProxy proxy;
    QString copy;
};

TEST_F(KDomainMgrProxyTest, ACompanyBringsItsServersAndTakesThemAway)
{
    const QString usual = proxy.getDomainUrl("drive");
    EXPECT_FALSE(proxy.setCustomDomain("https://company.example", "nonsense", copy));
    EXPECT_EQ(proxy.customDomain(), "https://company.example") << "what was asked for";
    ASSERT_TRUE(proxy.setCustomDomain("https://company.example", Configuration, copy));
    EXPECT_TRUE(proxy.isUseCustomDomain());
    EXPECT_EQ(proxy.getDomainUrl("drive"), "https://files.company.example");

    proxy.clearCustomDomain();
    EXPECT_EQ(proxy.customDomain(), "");
    EXPECT_EQ(proxy.getDomainUrl("drive"), usual);
    EXPECT_TRUE(proxy.loadCustomDomain("https://company.example"));
    EXPECT_EQ(proxy.getDomainUrl("drive"), "https://files.company.example");
    EXPECT_FALSE(proxy.removeCustomDomain(""));
    EXPECT_TRUE(proxy.removeCustomDomain("https://company.example"));
    EXPECT_EQ(proxy.customDomain(), "https://company.example");
}

} // namespace
