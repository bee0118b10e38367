/*
 * Serves a made-up remote configuration from a local server and checks which engine options and
 * settings come out of it. The server and the product file that names it are set up in a base
 * class, before the application starts. The test then waits for one value to arrive before it
 * reads the others.
 */
#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/KTessel.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/standins/KCefViewLoadingPage.h"

namespace {

class EngineOptionServers
{
protected:
    EngineOptionServers()
    {
        const char* const modules[] = {
            R"("69453":{"enableCefSandbox":false})",
            R"("69861":{"other":1})",
            R"("69866":{"appList":[{"appName":"vek","browserAppName":"shared"},5]})",
            R"("71427":{"cefPerfReportEnable":true,"cefPerfReportNormalRate":20,"cefPerfReportErrorRate":"x"})",
            R"("55322":{"delayShowTimeMs":250})",
        };
        QByteArray groups;
        QByteArray children;
        int id = 0;
        for (const QByteArray module : modules) {
            const QByteArray child = QByteArray::number(++id);
            // Splits each module at its first colon into a quoted group number and its values. The
            // first one gives "69453":{"modules":[1]} for the groups and
            // "1":{"values":{"enableCefSandbox":false}} for the modules, tied together by the
            // running id.
            const int colon = module.indexOf(':');
            groups += (id > 1 ? "," : "") + module.left(colon) + ":{\"modules\":[" + child + "]}";
            children += (id > 1 ? ",\"" : "\"") + child + "\":{\"values\":" + module.mid(colon + 1) + "}";
        }
        m_features.on("GET", "/features", "", [=](const servers::Request&) {
            return servers::Answer{200, R"({"projects":{"60":{"groups":{)" + groups + R"(},"modules":{)" + children +
                                            "}}}}"};
        });
        support::writeProductFile(m_features.productText());
    }

private:
    support::LocalServers m_features;
};

// Bases are constructed in this order, so the product file is written before HostTest is set up.
// Swapping them would let the host start without the server's address.
class KCefHexfoldTest : public EngineOptionServers, public support::HostTest
{};

TEST_F(KCefHexfoldTest, TheEnginesOptionsFollowTheRemoteConfiguration)
{
    const auto option = [](const QString& name) {
        return krt::kcc::value(krt::kcc::pluginPerfix() + "cef/" + name);
    };
    ASSERT_TRUE(corvane::GetJSVekAppService());
    KCefViewLoadingPage page(nullptr, 0, 0, {}, {});
    page.startWaiting();
    // The 250 comes from the served delayShowTimeMs, so its arrival shows that the configuration
    // has been applied.
    ASSERT_TRUE(waitFor([] {
        return krt::kcc::value("vekoffice/plugins/webwidget/loadingtimems") == 250;
    }));
    EXPECT_EQ(option("CefSandboxEnable"), false);
    EXPECT_EQ(option("enableIndependentBrowserProcess"), false);
    EXPECT_FALSE(option("DisableSwapBeforeBrowserReady").isValid());
    // The list also holds a bare 5, which must not keep the valid entry beside it from being used.
    EXPECT_EQ(option("vek/browserAppName"), "shared");
    krt::KCommonSettings settings;
    settings.beginGroup("Cef");
    EXPECT_EQ(settings.value("ReportEnable"), true);
    EXPECT_EQ(settings.value("NormalReportRate"), 20);
    // The error rate was served as the text "x", which is no number, so nothing may be stored for
    // it.
    EXPECT_FALSE(settings.contains("ErrorReportRate"));
}

} // namespace
