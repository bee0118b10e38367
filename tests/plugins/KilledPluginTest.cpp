/*
 * Kills a program at random moments while it downloads a new version of a plug-in, and checks that
 * the next program can load a complete copy without the server. A child process serves the
 * packages and sends its port through a pipe. The first version is installed undisturbed, then
 * each round downloads a newer one, kills the program and loads again from local files. The
 * programs answer by exit status, so a crash or kill, seen as -1, differs from their own answers.
 */
#include "plugins/PluginKeeper.h"
#include "plugins/instance/Attribute.h"
#include "servers/PluginPackages.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

#include <random>

namespace {

using support::inProcess;
using support::wait;

// Goes by the list of files in the package: a file with other content is noticed, an additional
// one in the folder isn't.
bool isWhole(const KPlugin& plugin, const QString& version)
{
    const servers::PluginFiles files = servers::samplePlugin("chart", version);
    for (auto file = files.cbegin(); file != files.cend(); ++file) {
        if (support::contentOf(plugin.localPath() + '/' + file.key()) != file.value())
            return false;
    }
    return true;
}

// Loads the plug-in in a program. Returns 0 if the old or the new version is loaded and complete.
int loadInProgram(quint16 port, const QString& version, uint options)
{
    int count = 1;
    char name[] = "tests";
    char* arguments[] = {name, nullptr};
    QCoreApplication application(count, arguments);
    support::PluginKeeper keeper;
    const QString url = QString("http://localhost:%1/plugins/chart/").arg(port);
    Attribute record;
    record.name = "chart";
    record.version = version;
    record.type = "resource";
    record.host = "common";
    record.fallback_version = "1.0.0.1";
    record.url = url + version + ".7z";
    record.url_diff = url + "$plugin_version$-from-$plugin_diffversion$.7z";
    record.diff_list = "1.0.0.1";
    KPlugin plugin(record, true);
    QObject::connect(&plugin, &KPlugin::loadFailed, &application, &QCoreApplication::quit);
    // With Option_OnlyLocal no event loop runs, and the state right after load() counts. Otherwise
    // a newer version keeps the loop running after loadSuccess, so the download goes on until the
    // process is killed or loading fails.
    if (plugin.load(options, 0) == KPlugin::Loading && options == 0) {
        // The old copy is available immediately, while the new one is still downloaded.
        QObject::connect(&plugin, &KPlugin::loadSuccess, &application, [&] {
            if (version == "1.0.0.1")
                application.quit();
        });
        QCoreApplication::exec();
    }
    if (plugin.state() != KPlugin::Loaded)
        return 2;
    return isWhole(plugin, version) || isWhole(plugin, "1.0.0.1") ? 0 : 1;
}

} // namespace

TEST(KilledPluginSlow, IsCompleteAtTheNextStart)
{
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t server = inProcess([&] {
        servers::Servers servers;
        servers.start();
        support::writeProductFile(servers.productText());
        const quint16 port = servers.port();
        if (::write(pipe[1], &port, sizeof port) == sizeof port)
            ::pause();
        return 0;
    });
    quint16 port = 0;
    ASSERT_EQ(::read(pipe[0], &port, sizeof port), ssize_t(sizeof port));
    // This undisturbed installation is the copy that later rounds can fall back on.
    ASSERT_EQ(wait(inProcess([&] { return loadInProgram(port, "1.0.0.1", 0); })), 0);

    std::mt19937 random{std::random_device()()};
    constexpr int kills = 40;
    constexpr int longest = 1500000; // microseconds; most are over long before
    std::uniform_int_distribution<int> moment(0, longest);
    for (int round = 2; round < kills + 2; ++round) {
        const QString version = QString("1.0.0.%1").arg(round);
        const pid_t program = inProcess([&] { return loadInProgram(port, version, 0); });
        ::usleep(useconds_t(moment(random)));
        ::kill(program, SIGKILL);
        // The killed program must be gone before the next one works on the same files.
        wait(program);
        ASSERT_EQ(wait(inProcess([&] { return loadInProgram(port, version, KPlugin::Option_OnlyLocal); })), 0)
            << round;
    }
    ::kill(server, SIGKILL);
    wait(server);
}
