#include "Beside.h"
#include "runtime/cachefile/KCacheFile.h"

#include <benchmark/benchmark.h>

#include <QDir>
#include <QTemporaryDir>
#include <QThread>

// Loads 500 small resource files as a program does when it starts: from the merged cache file of the last
// run, which requires a check of each file's size and time, compared with opening each file.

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
        // If a file was written only a moment ago, its time can't prove that it is unchanged, so the first
        // run's cache isn't final.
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
