#include "core/KLibraries.h"
#include "core/KCopilotProxy.h"
#include "core/PluginFinder.h"
#include "platform/Modules.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/LoggedLines.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QLibrary>
#include <QTemporaryDir>

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::EndsWith;
using ::testing::HasSubstr;
using ::testing::Not;

namespace {

// Returns the log's messages with this tag.
std::vector<std::string> messagesOf(const std::string& tag)
{
    std::vector<std::string> messages;
    for (const std::string& line : support::loggedLines()) {
        const size_t start = line.find(' ' + tag + ": ");
        if (start != std::string::npos)
            messages.push_back(line.substr(start + tag.size() + 3, line.size() - start - tag.size() - 4));
    }
    return messages;
}

QString testAddOn()
{
    return krt::dirs::frameworks("addons/ktestcopilot/" + krt::getLibFileName("ktestcopilot"));
}

// Creates a folder in the suite's add-ons, and deletes it after the test.
class AddOnFolder
{
public:
    explicit AddOnFolder(const QString& name)
        : m_folder(krt::dirs::frameworks("addons/" + name))
    {
        QDir().mkpath(m_folder);
    }
    ~AddOnFolder() { QDir(m_folder).removeRecursively(); }

    QString filePath(const QString& name) const { return m_folder + '/' + name; }

private:
    QString m_folder;
};

} // namespace

TEST(KLibraries, LoadsALibraryOnceAndUnloadsInReverseOrderAtTheEnd)
{
    QTemporaryDir folder;
    ASSERT_TRUE(QFile::copy(testAddOn(), folder.filePath("first.so")));
    ASSERT_TRUE(QFile::copy(testAddOn(), folder.filePath("second.so")));

    KLibraries* libraries = KLibraries::getInstance();
    EXPECT_TRUE(libraries->loadPluginByDllName("plugin", "first.so", folder.path()));
    EXPECT_TRUE(libraries->loadPluginByDllName("plugin", "second.so", folder.path()));
    EXPECT_TRUE(libraries->loadPluginByDllName("plugin", "first.so", folder.path()));
    EXPECT_EQ(libraries->count(), 2);
    EXPECT_EQ(libraries->item("plugin"), nullptr);
    ASSERT_NE(libraries->item("first.so"), nullptr);
    EXPECT_NE(libraries->item("first.so")->resolve("CreateCopilotManager"), nullptr);

    krt::clear();
    EXPECT_EQ(KLibraries::getInstance(), nullptr);
    EXPECT_THAT(messagesOf("ktestcopilot"), ElementsAre("first.so: loaded", "second.so: loaded",
                                                        "second.so: unloaded", "first.so: unloaded"));
}

TEST(KLibraries, LogsMissingAndInvalidLibraries)
{
    QTemporaryDir folder;
    support::writeFile(folder.filePath("text.so"), "no library");

    KLibraries* libraries = KLibraries::getInstance();
    for (const char* name : {"missing.so", "text.so"}) {
        EXPECT_FALSE(libraries->loadPluginByDllName(name, QString(), folder.path()));
        EXPECT_EQ(libraries->item(name), nullptr);
    }
    EXPECT_EQ(libraries->count(), 0);
    EXPECT_THAT(messagesOf("klibraries"),
                ElementsAre(HasSubstr("KLibraries load plugin: missing, fullpath: "),
                            HasSubstr("plugin load error: missing, error text: "),
                            HasSubstr("KLibraries load plugin: text, fullpath: "),
                            HasSubstr("plugin load error: text, error text: ")));
}

TEST(KLibraries, HoldsFilesFromElsewhereOnlyWhenTheyAreProven)
{
    QTemporaryDir folder;
    const QString path = folder.filePath("copy.so");
    ASSERT_TRUE(QFile::copy(testAddOn(), path));
    QString error;
    EXPECT_EQ(KLibraries::holdFile(path, &error), nullptr);
    EXPECT_THAT(error.toStdString(), HasSubstr("copy.so"));
    EXPECT_NE(KLibraries::holdFile(testAddOn()), nullptr);

    KLibraries::setProof([](const QString& file) { return file.endsWith("/copy.so"); });
    auto library = KLibraries::holdFile(path);
    ASSERT_NE(library, nullptr);
    EXPECT_EQ(KLibraries::holdFile(path), library);

    // A library that is held stays loaded when the application object ends.
    krt::clear();
    EXPECT_THAT(messagesOf("ktestcopilot"), Not(Contains("copy.so: unloaded")));
    EXPECT_EQ(KLibraries::holdFile(path), nullptr);
    library = nullptr;
    EXPECT_THAT(messagesOf("ktestcopilot"), Contains("copy.so: unloaded"));
    KLibraries::begin();
    EXPECT_NE(KLibraries::holdFile(path), nullptr);
}

TEST(KLibraries, PartsOfCorvaneStayLoadedAfterTheAddOnThatNeededThem)
{
    QLibrary part(krt::dirs::frameworks("libcorvane-features.so.6"));
    ASSERT_TRUE(part.load()) << qPrintable(part.errorString());
    EXPECT_TRUE(part.unload());
    EXPECT_TRUE(platform::isLoadedInThisProcess(part.fileName()));
}

TEST(KLibraries, RelativePathsAreInTheSuitesLibraryFolder)
{
    QString path;
    _corvane_getFullPluginPath("./addons/kone/libkone.so", &path);
    EXPECT_EQ(path, krt::dirs::frameworks("addons/kone/libkone.so"));
}

TEST(KLibraries, KnowsWhosePluginALibrarysFileIs)
{
    static QStringList names;
    static const struct : corvane::PluginFinder
    {
        bool findLibrary(const QString& plugin, const QString&, QString&) const override
        {
            names << "find " + plugin;
            return false;
        }
    } finder;
    corvane::setPluginFinder(&finder);
    KLibraries::setLoadReporter(
        [](const QString& plugin, bool isLoaded) { names << (isLoaded ? "loaded " : "failed ") + plugin; });
    EXPECT_NE(KLibraries::holdAddOn("ktestcopilot"), nullptr);
    EXPECT_EQ(names, QStringList({"find ktestcopilot", "loaded ktestcopilot"}));
}

TEST(KCopilotProxy, KeepsItsManagersWhenTheRegistryIsCleared)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kbasewebapi");
    settings.setValue("testCopilot", "true");
    {
        KCopilotProxy proxy;
        KCopilotManager* manager = proxy.loadCopilotManager();
        ASSERT_NE(manager, nullptr);
        EXPECT_EQ(proxy.loadCopilotManager(), manager);
        EXPECT_NE(proxy.loadCopilotEntryManager(), nullptr);
        krt::clear();
    }
    const std::string library = "libktestcopilot.so: ";
    EXPECT_THAT(messagesOf("ktestcopilot"),
                ElementsAre(library + "loaded", library + "manager created",
                            library + "entry manager created", library + "entry manager destroyed",
                            library + "manager destroyed", library + "unloaded"));
}

TEST(KCopilotProxy, TriesAgainAfterAMissingAddOnOrOneWithoutItsFactory)
{
    const QString application = QStringLiteral("proxytest%1").arg(QCoreApplication::applicationPid());
    QCoreApplication::setApplicationName(application);
    const QString name = 'k' + application + "copilot";
    AddOnFolder addOn(name);
    AddOnFolder entryAddOn(name + "entry");

    KCopilotProxy proxy;
    EXPECT_EQ(proxy.loadCopilotManager(), nullptr);
    EXPECT_THAT(messagesOf("CopilotProxy"),
                ElementsAre("function: KCopilotProxy::getCopilotManager, info: load fail"));

    ASSERT_TRUE(QFile::copy(testAddOn(), addOn.filePath(krt::getLibFileName(name))));
    EXPECT_NE(proxy.loadCopilotManager(), nullptr);

    ASSERT_TRUE(QFile::copy(krt::dirs::frameworks(krt::getLibFileName("mavlog")),
                            entryAddOn.filePath(krt::getLibFileName(name + "entry"))));
    EXPECT_EQ(proxy.loadCopilotEntryManager(), nullptr);
    EXPECT_THAT(messagesOf("CopilotProxy"),
                Contains("function: KCopilotProxy::getCopilotEntryManager, info: ICopilotEntry NULL"));
}
