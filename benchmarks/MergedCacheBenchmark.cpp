#include "Beside.h"
#include "runtime/cachefile/KCacheFile.h"

#include <benchmark/benchmark.h>

#include <QDir>
#include <QTemporaryDir>
#include <QThread>

// What a program does at start-up with 500 small resource files: from the merged cache file of the last run,
// with the check of every file's size and time, beside opening each one.

namespace {

class Resources
{
public:
    Resources()
    {
        for (int i = 0; i < 500; ++i) {
            paths.append(folder.filePath(QString::number(i) + ".kui"));
            QFile file(paths.last());
            if (file.open(QIODevice::WriteOnly))
                file.write(QByteArray(1024 + i * 16, char('a' + i % 26)));
        }
        // The time of a file that was written this very moment proves nothing, so the first run's cache isn't
        // final.
        for (int run = 0; run < 2; ++run) {
            KCacheFile(nullptr, merged).initialize();
            QThread::msleep(50);
            readThroughCache();
        }
    }

    qint64 readThroughCache() const
    {
        KCacheFile cache(nullptr, merged);
        cache.initialize();
        qint64 size = 0;
        for (const QString& path : paths)
            size += cache.getFileContent(path).size;
        return size;
    }

    qint64 readEach() const
    {
        qint64 size = 0;
        for (const QString& path : paths) {
            QFile file(path);
            if (file.open(QIODevice::ReadOnly))
                size += file.readAll().size();
        }
        return size;
    }

private:
    QTemporaryDir folder;
    const QString merged = folder.filePath("merged");
    QStringList paths;
};

} // namespace

static void ResourcesThroughMergedCache(benchmark::State& state)
{
    const Resources resources;
    for (auto _ : state)
        benchmark::DoNotOptimize(resources.readThroughCache());
}
BENCHMARK(ResourcesThroughMergedCache)->Unit(benchmark::kMicrosecond);

static void ResourcesOpenedEach(benchmark::State& state)
{
    const Resources resources;
    for (auto _ : state)
        benchmark::DoNotOptimize(resources.readEach());
}
BENCHMARK(ResourcesOpenedEach)->Unit(benchmark::kMicrosecond);

static const Beside besides[] = {
    {"Resources from the merged cache", "ResourcesThroughMergedCache", "each file opened",
     "ResourcesOpenedEach"},
};
