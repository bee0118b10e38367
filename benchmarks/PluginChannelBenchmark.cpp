// Measures how long a new list of plug-ins takes to reach 20 running programs, compared with programs that
// watch a file with the same list. The time starts when the file is written.

#include "Beside.h"
#include "platform/WholeFile.h"
#include "plugins/channel/CacheFile.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelSecondCache.h"
#include "plugins/instance/PluginFolders.h"
#include "servers/Servers.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

#include <sys/stat.h>

namespace {

constexpr int Programs = 20;
constexpr int Rounds = 20;

// The test servers, and the settings of the programs that use them. Other benchmarks have their own settings.
class Suite
{
public:
    // Starts the servers and writes the settings to a temporary folder. Only the started programs
    // get this folder, through their environment; the environment of the benchmark itself stays as
    // it is.
    Suite()
    {
        m_servers.start(0, servers::Servers::usualFolder());
        platform::writeWholeFile(m_settings.filePath("corvane/product.ini"), m_servers.productText());
        // Without this, a program that was started shortly before would prevent the next request.
        platform::writeWholeFile(m_settings.filePath("corvane/settings.ini"),
                                 "[Halvane/Divive/6.0/Common]\ndisablemavlog=1\n"
                                 "[Halvane/Divive/6.0/Common/PluginMgr/channel]\nmergedTime=-1\n");
        m_environment.insert("XDG_CONFIG_HOME", m_settings.path());
    }

    std::unique_ptr<QProcess> start(const QStringList& task) const
    {
        auto program = std::make_unique<QProcess>();
        program->setProcessEnvironment(m_environment);
        // The probe is expected in the same folder as the benchmark.
        program->start(QCoreApplication::applicationDirPath() + "/plugin-channel-probe", task);
        return program;
    }

    // Returns false if the servers didn't get exactly one request.
    bool fetchNewList()
    {
        // Publishing gives the servers a new list, so that the program started below has something
        // to fetch.
        QProcess publish;
        publish.start("curl", {"-s", "-X", "POST", m_servers.url("/plugins/publish", "http")});
        publish.waitForFinished();
        // Counted after publishing and before the program starts. With 3 earlier requests there
        // must be 4 afterwards: 3 would mean that the program didn't ask, 5 that another one asked
        // too.
        const size_t before = m_servers.requests(Probe).size();
        const auto program = start({"ask"});
        return program->waitForFinished(-1) && program->exitCode() == 0 &&
               m_servers.requests(Probe).size() == before + 1;
    }

private:
    static constexpr char Probe[] = "/api/v1/plugins/vek/ver";

    servers::Servers m_servers;
    const QTemporaryDir m_settings;
    QProcessEnvironment m_environment = QProcessEnvironment::systemEnvironment();
};

// Waits without a time limit for a whole line. The result is empty if the program ends before it
// has written one.
QByteArray nextLine(QProcess& program)
{
    while (!program.canReadLine()) {
        if (!program.waitForReadyRead(-1))
            return {};
    }
    return program.readLine();
}

class Crowd
{
public:
    Crowd(const Suite& suite, const QStringList& task)
    {
        // All programs are started before the first is waited for, so they start side by side.
        // Reading the "ready" line makes sure that each one is listening, and leaves the printed
        // times as the next lines.
        for (int i = 0; i < Programs; ++i)
            m_programs.push_back(suite.start(task));
        for (const auto& program : m_programs)
            nextLine(*program);
    }
    ~Crowd()
    {
        // All are killed before the first is waited for, so that they end side by side.
        for (const auto& program : m_programs)
            program->kill();
        for (const auto& program : m_programs)
            program->waitForFinished();
    }

    // Returns the time in seconds from writing the file until the last program has the list.
    double secondsSince(const QString& path)
    {
        struct stat file;
        ::stat(QFile::encodeName(path).constData(), &file);
        // The file's time and the printed times both count from 1970, so they can be subtracted.
        // If the file was written at 100.25 s and the last program prints 100300000, the result is
        // 0.05 s.
        const double written = double(file.st_mtim.tv_sec) + double(file.st_mtim.tv_nsec) / 1e9;
        double last = written;
        // The programs take the time themselves, so reading their lines one after the other
        // doesn't lengthen the result.
        for (const auto& program : m_programs)
            last = qMax(last, nextLine(*program).trimmed().toDouble() / 1e6);
        return last - written;
    }

private:
    std::vector<std::unique_ptr<QProcess>> m_programs;
};

QString listPath()
{
    return corvane::getPluginDirPath(corvane::PluginFolder_ChannelList, false) + '/' +
           KPluginChannelSecondCache::FileName;
}

void benchChannel(benchmark::State& state)
{
    Suite suite;
    Crowd programs(suite, {"follow"});
    for (auto _ : state) {
        if (!suite.fetchNewList())
            return state.SkipWithError("the list wasn't fetched with one request");
        state.SetIterationTime(programs.secondsSince(listPath()));
    }
}
// The result is the time passed to SetIterationTime, not the duration of the loop, which also
// includes publishing and starting a program. The number of rounds is fixed, so the library
// doesn't choose one from these short times.
BENCHMARK(benchChannel)
    ->Name("PluginChannel/corvane")
    ->Iterations(Rounds)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void benchFile(benchmark::State& state)
{
    Suite suite;
    // Fetched once, only to get the content that is then written in each round.
    suite.fetchNewList();
    KPluginChannelError error;
    const QByteArray list = kpluginchannel::readCacheFile(listPath(), 0, error);
    const QTemporaryDir folder;
    // The file doesn't exist yet. The programs watch its folder, so they notice when it appears.
    Crowd programs(suite, {"watch", folder.filePath("list.json")});
    int round = 0;
    for (auto _ : state) {
        platform::writeWholeFile(folder.filePath("list.json"),
                                 QByteArray(list).replace("1.0.0.", "1.0.1." + QByteArray::number(++round)));
        state.SetIterationTime(programs.secondsSince(folder.filePath("list.json")));
    }
}
BENCHMARK(benchFile)
    ->Name("PluginChannel/QFileSystemWatcher")
    ->Iterations(Rounds)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"A new list of plug-ins reaches 20 programs", "PluginChannel/corvane", "QFileSystemWatcher and JSON",
     "PluginChannel/QFileSystemWatcher"},
};

} // namespace
