// Tests for what the pages of plug-ins may call and open.

#include "platform/krt/KDES.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "plugins/PluginProgram.h"
#include "plugins/services/KSetupPluginAuthInfoParser.h"
#include "plugins/services/kpluginplatform.h"
#include "support/Files.h"
#include "web/bridge/jscore/KWebPluginJSApiAuthorizer.h"

#include <QDir>
#include <QTemporaryDir>

namespace {

using PluginPermissionsTest = support::PluginProgram;

const QString Rights = R"({
    "apinamespace": [{"name": "a", "authtype": "cannotuse"}, {"name": "a.b", "authtype": "CanUse"},
                     {"name": "odd", "authtype": "maybe"}, {"authtype": "canuse"}, 7],
    "api": [{"name": "a.b.secret", "authtype": "canuse", "param": {"k": "v", "n": 1}},
            {"name": "a.b.secret", "authtype": "askuser"}, {"name": "a.b.bad", "authtype": "cannotuse", "param": 3}],
    "url": {"redirect_url": ["allowed.example", ""]}})";

} // namespace

TEST(PluginPermissions, TheMostSpecificRuleDecidesAboutACall)
{
    constexpr quint32 right = 0x1;
    constexpr quint32 byDefault = 0x40000000;
    const KPluginAuthInfo rights("plugin", Rights);
    const struct
    {
        const char* name;
        quint32 scopes;
        bool isAllowed;
    } calls[] = {
        {"a.x", right, false},
        {"a.b", right, true},
        {"a.b.c", right, true},
        {"a.b.secret", right, false}, // the last rule for a name applies, and the user isn't asked
        {"a.b.bad", right, true},     // its own rule isn't valid
        {"odd", right, false},
        {"other", right, false},
        {"other", right | byDefault, true},
        {"other", 0, true},
        {"", right, false},
        {".method", right, true},
        {"VekExtension.any", right, true},
        {"vekextension.any", right, false},
        {"Security.any", right, true},
    };
    for (const auto& call : calls)
        EXPECT_EQ(KWebPluginJSApiAuthorizer::judgeCall(rights, call.name, call.scopes).isAllowed,
                  call.isAllowed)
            << call.name;
    for (const char* unusable : {"", "no json", "[]", "{}"}) {
        const KPluginAuthInfo none("plugin", unusable);
        EXPECT_TRUE(KWebPluginJSApiAuthorizer::judgeCall(none, "other", right).isAllowed) << unusable;
        EXPECT_TRUE(KWebPluginAuthorizerTool::doCheckBrowserUrl("", none, "https://any.example", 0, 0));
    }
}

TEST(PluginPermissions, PagesGoToTheirHostsAndTheirFolderOnly)
{
    QTemporaryDir pool;
    const QString folder = pool.filePath("plugin");
    for (const char* name : {"plugin/pages", "plugin2"})
        QDir(pool.path()).mkpath(name);
    const KPluginAuthInfo rights("plugin", Rights);
    const std::pair<QString, bool> addresses[] = {
        {"https://allowed.example/path?q", true},
        {"http://ALLOWED.example:8080", true},
        {"allowed.example/path", true},
        {"https://www.allowed.example/", false},
        {"https://allowed.example%2F@evil.example/", false},
        {"https://allowed.example@evil.example/", false},
        {"ftp://allowed.example/", false},
        {"file://" + folder + "/pages/a%20b.html", true},
        {folder + "/pages", true},
        {"file://" + folder + "2/page.html", false},
        {"file://" + folder + "/../other.html", false},
        {"file://elsewhere" + folder + "/page.html", false},
        {"https://evil.example/../../../.." + folder, false},
        {"", false},
    };
    for (const auto& [url, isAllowed] : addresses)
        EXPECT_EQ(KWebPluginAuthorizerTool::doCheckBrowserUrl(folder, rights, url, 0, 0), isAllowed)
            << url.toStdString();
}

TEST_F(PluginPermissionsTest, InstalledPluginsHaveTheirsInOneFile)
{
    QByteArray text = R"({"plugin_list": [{"plugin_name": "odd", "auth_info": "text"}, {"auth_info": {}},
        {"plugin_name": "chart", "auth_info": {"api": 1}}, {"plugin_name": "chart", "auth_info": {"api": []}}]})";
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(krt::KDES::encrypt(krt::kcmc::value("SetupPluginAuthInfo", "Key"), text));
    const QString path = krt::dirs::frameworks("setupplugincfg/setuppluginauthinfo.json");
    const bool hadFolder = QDir(QFileInfo(path).path()).exists();
    support::writeFile(path, text);
    KSetupPluginAuthInfoParser& parser = KSetupPluginAuthInfoParser::instance();
    EXPECT_EQ(parser.getAuthInfo("chart"), R"({"api":[]})");
    EXPECT_EQ(parser.getAuthInfo("Chart"), "");
    EXPECT_EQ(parser.getAuthInfo("odd"), "");
    QFile::remove(path);
    if (!hadFolder)
        QDir().rmdir(QFileInfo(path).path());

    // The plug-in's library is available even if no list contains the plug-in.
    EXPECT_FALSE(manager.getPlugin("knetwork"));
    EXPECT_TRUE(kpluginplatform::isDependsSatisfied("knetwork"));
    EXPECT_FALSE(kpluginplatform::isDependsSatisfied("../addons/knetwork"));
    EXPECT_FALSE(kpluginplatform::isSupportFeature("knetwork", "any"));
}
