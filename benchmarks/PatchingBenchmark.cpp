// Applies a patch to a file of 50 MB, compared with bspatch. "MiB" is the highest use of memory.

#include "Beside.h"
#include "runtime/patching/BsPatch.h"
#include "updates/UpdateMaker.h"

#include <benchmark/benchmark.h>

#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <malloc.h>
#include <random>

namespace {

// The files of a program that was rebuilt: most of it has moved a little, some addresses have changed, and
// some code is new.
class Files
{
public:
    // Builds the old content and the content after a rebuild, then stores the old file and the
    // patch between them. The rebuilt content itself isn't stored, because applying the patch
    // produces it as "new".
    Files()
    {
        constexpr int size = 50'000'000;
        // The fixed seed gives the same files in each run, so results can be compared.
        std::mt19937 random(1);
        QByteArray old(size, Qt::Uninitialized);
        for (int i = 0; i < size; ++i)
            old[i] = char(random() % 64);
        QByteArray fresh;
        // Each block of 100,000 bytes is followed by its offset as text, 100 times, so later
        // blocks move further and further. The first insertion is "0" with 100 bytes, the second
        // "100000" with 600, so the third block starts at 200,700 instead of 200,000.
        for (int begin = 0; begin < size; begin += 100'000) {
            fresh += old.mid(begin, 100'000);
            fresh += QByteArray::number(begin).repeated(100);
        }
        // A step is 0 to 99 bytes, so about every fiftieth byte is replaced. A step of 0 only
        // replaces the same byte again.
        for (int i = 0; i < fresh.size(); i += int(random() % 100))
            fresh[i] = char(random());
        write("old", old);
        write("patch", updates::makePatch(old, fresh));
    }

    QString path(const QString& name) const { return m_folder.filePath(name); }

    // The files are made at the first call and shared by both benchmarks. Both call this before
    // their loop, so the making isn't timed.
    static const Files& instance()
    {
        static const Files files;
        return files;
    }

private:
    void write(const QString& name, const QByteArray& content) const
    {
        QFile file(path(name));
        file.open(QIODevice::WriteOnly);
        file.write(content);
    }

    QTemporaryDir m_folder;
};

// Returns a value of the process's status file in KiB.
double memoryOf(const QString& process, const QByteArray& line)
{
    // For "VmHWM", a line such as "VmHWM:    5124 kB" gives 5124. The result is 0 if there is no
    // such line, for example because the process has ended.
    QFile status("/proc/" + process + "/status");
    status.open(QIODevice::ReadOnly);
    const QByteArray text = status.readAll();
    const int begin = text.indexOf(line + ':');
    return begin < 0 ? 0 : text.mid(begin + line.size() + 1, 20).trimmed().split(' ').first().toDouble();
}

void applyPatch(benchmark::State& state)
{
    const Files& files = Files::instance();
    ::malloc_trim(0);
    const double before = memoryOf("self", "VmRSS");
    // Writing 5 resets the kernel's peak, VmHWM, to the present use. Otherwise the peak from
    // making the files would be counted. The file is unbuffered because it stays open during the
    // loop, and a buffered write might arrive only when it is closed.
    QFile peak("/proc/self/clear_refs");
    peak.open(QIODevice::WriteOnly | QIODevice::Unbuffered);
    peak.write("5");
    for (auto _ : state) {
        if (patching::bspatchFile(files.path("patch"), files.path("old"), files.path("new")) !=
            patching::BsPatchDone)
            state.SkipWithError("the patch doesn't apply");
    }
    // The patch is applied inside this process, so what the process used before is subtracted.
    state.counters["MiB"] = (memoryOf("self", "VmHWM") - before) / 1024;
}
BENCHMARK(applyPatch)->Unit(benchmark::kMillisecond)->UseRealTime();

void applyPatchByBspatch(benchmark::State& state)
{
    const Files& files = Files::instance();
    double most = 0;
    for (auto _ : state) {
        QProcess tool;
        tool.start("bspatch", {files.path("old"), files.path("new"), files.path("patch")});
        tool.waitForStarted();
        // The tool's memory can only be read while it runs, so it is read every 5 ms. VmHWM is
        // already a peak, so only growth after the last reading is missed.
        while (!tool.waitForFinished(5))
            most = qMax(most, memoryOf(QString::number(tool.processId()), "VmHWM"));
        if (tool.exitCode() != 0)
            state.SkipWithError("the patch doesn't apply");
    }
    state.counters["MiB"] = most / 1024;
}
BENCHMARK(applyPatchByBspatch)->Unit(benchmark::kMillisecond)->UseRealTime();

const Beside besides[] = {
    {"Apply a patch", "applyPatch", "bspatch", "applyPatchByBspatch"},
};

} // namespace
