// Tests for what plug-ins add to programs, and what programs share about them with other programs.

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "plugins/PluginProgram.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/services/KAttrSharedMemory.h"
#include "plugins/services/KPluginInfoCollector.h"
#include "plugins/ui/KCustomUi.h"
#include "plugins/ui/KPluginUiMgr.h"
#include "support/ChildProcess.h"

#include <QDialog>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>

namespace {

using PluginUiTest = support::PluginProgram;

class Described : public KCustomUi_CustomUIBase
{
public:
    using KCustomUi_CustomUIBase::KCustomUi_CustomUIBase;
    using KCustomUi_CustomUIBase::load;

    bool load(const QJsonDocument& text) override
    {
        description = text.object();
        return KCustomUi_CustomUIBase::load(text);
    }

    QJsonObject description;
};

class Host : public KCustomUi_Base
{
public:
    KCustomUi_CustomUIBase* CreateCustomUI(QObject* parent, IJSApiBrowsersGroup* group) override
    {
        made << new Described(parent, group);
        return made.last();
    }

    QList<QPointer<Described>> made;
};

Attribute attribute(const QString& name, const QString& version, const QString& description)
{
    Attribute attribute;
    attribute.name = name;
    attribute.version = version;
    attribute.desc = description;
    return attribute;
}

} // namespace

TEST_F(PluginUiTest, PluginsAddButtonsWithTheirOwnPictures)
{
    KPluginManager& manager = startProgram();
    Host host;
    manager.getUIManager()->setCustomUiHandler(&host);
    manager.getUIManager()->load();
    ASSERT_TRUE(waitFor([&] { return !host.made.isEmpty() && host.made.first()->isLoaded(); }));
    const QJsonObject button = host.made.first()->description["buttons"].toArray().first().toObject();
    EXPECT_EQ(button["plugin"], "visitors");

    KPlugin* const plugin = manager.getPlugin("visitors");
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    EXPECT_FALSE(KCustomUi_Helper::getImage(plugin, button["image"].toString()).isNull());
    ASSERT_TRUE(QFile::copy(plugin->localPath() + "/icon.svg", plugin->localPath() + "/../stray.svg"));
    EXPECT_TRUE(KCustomUi_Helper::getImage(plugin, "../stray.svg").isNull());
    // Other programs find the plug-in's record.
    EXPECT_TRUE(waitFor([] { return KAttrSharedMemory().recordsOf("tests").size() == 1; }));

    // When the catalogue is loaded again, nothing is duplicated.
    manager.getUIManager()->load();
    ASSERT_TRUE(waitFor([&] { return host.made.size() == 2; }));
    EXPECT_FALSE(host.made[0]);
    EXPECT_TRUE(host.made[1]);
    // A newer catalogue replaces the buttons if they differ.
    const QString path = krt::dirs::localHalvaneHome() + "/apps/catalogue.json";
    const QByteArray catalogue = support::contentOf(path);
    ASSERT_TRUE(catalogue.contains("\"customui\""));
    for (const char* const text : {"\"customui\":{\"newer\":1,", "\"customui\":{\"newer\":2,"}) {
        ASSERT_TRUE(platform::writeWholeFile(path, QByteArray(catalogue).replace("\"customui\":{", text)));
    }
    ASSERT_TRUE(waitFor([&] { return host.made.last()->description["newer"] == 2; }));

    // While a button's dialog is open, its function hasn't ended.
    QDialog dialog;
    dialog.setModal(true);
    dialog.show();
    bool isChanged = false;
    QObject::connect(KAppMgr::getInstance(), &KAppMgr::appListChanged, &dialog, [&] { isChanged = true; });
    ASSERT_TRUE(platform::writeWholeFile(path, catalogue));
    ASSERT_TRUE(waitFor([&] { return isChanged; }));
    const QPointer<Described> used = host.made.last();
    EXPECT_TRUE(used);
    dialog.close();
    EXPECT_TRUE(waitFor([&] { return !used; }));
}

TEST_F(PluginUiTest, DevelopersOpenTheirToolsInOneWindow)
{
    KPluginUiMgr* const manager = startProgram().getUIManager();
    const auto count = [] {
        const QWidgetList windows = QApplication::topLevelWidgets();
        return std::count_if(windows.begin(), windows.end(),
                             [](const QWidget* window) { return window->windowTitle() == "DevTools"; });
    };
    QMetaObject::invokeMethod(manager, "_showDevTools");
    EXPECT_EQ(count(), 0) << "they aren't installed";
    support::writeFile(krt::dirs::halvaneHome() + "/vek/webaddons/devtools.html", "<p>Tools</p>");
    QMetaObject::invokeMethod(manager, "_showDevTools");
    QMetaObject::invokeMethod(manager, "_showDevTools");
    EXPECT_EQ(count(), 1);
}

TEST_F(PluginUiTest, OthersHearOfRunsOnceTheConfigurationIsThere)
{
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("chart"); }));
    KPlugin* const plugin = manager.getPlugin("chart");
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    KPluginInfoCollector::collectRunInfoByPluginName("chart", "tests", true);
    EXPECT_TRUE(waitFor([] {
        const QList<KAttrSharedMemory::Record> records = KAttrSharedMemory().recordsOf("tests");
        return !records.isEmpty() && records.first().state == 1;
    }));
}

TEST(PublishedPluginsTest, OthersSeeThemUntilTheProgramIsKilled)
{
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    const pid_t program = support::inProcess([&] {
        int count = 1;
        char name[] = "published";
        char* arguments[] = {name, nullptr};
        const QCoreApplication application(count, arguments);
        QCoreApplication::setApplicationName(name);
        KAttrSharedMemory memory;
        bool isFine = memory.writeToSharedMemory(attribute("chart", "1.0.0.1", "bars || lines"), 2);
        isFine = memory.writeToSharedMemory(attribute("chart", "1.0.0.1", "bars || lines"), 0) && isFine;
        isFine = memory.writeToSharedMemory(attribute("chart", "1.0.0.2", "newer"), 0) && isFine;
        const char answer = isFine ? 'y' : 'n';
        while (::write(ready[1], &answer, 1) == 1)
            ::pause();
        return 1;
    });
    char answer = 0;
    ASSERT_EQ(::read(ready[0], &answer, 1), 1);
    EXPECT_EQ(answer, 'y');
    const KAttrSharedMemory memory;
    const QList<KAttrSharedMemory::Record> records = memory.recordsOf("published");
    ::kill(program, SIGKILL);
    support::wait(program);
    ASSERT_EQ(records.size(), 2);
    EXPECT_EQ(records[0].attribute.desc, "bars || lines");
    EXPECT_EQ(records[0].state, 2);
    EXPECT_EQ(records[1].attribute.version, "1.0.0.2");
    EXPECT_TRUE(memory.recordsOf("published").isEmpty());
    Attribute found;
    EXPECT_FALSE(memory.getPluginAttrBySharedMemory("published", "chart", found));
}
