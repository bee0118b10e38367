/*
 * Both benchmarks save the same file to the same temporary path and wait in a local event loop
 * until it is there. The first call of fileOnServer starts the server and adds its certificate to
 * the process's default configuration; later calls return the same address. Processor time is
 * taken for the whole process, so work in other threads counts too.
 */
#include "Beside.h"
#include "platform/download/KDownloadTask.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QDir>
#include <QEventLoop>
#include <QFile>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QProcess>
#include <QSslConfiguration>

// Downloads a large file over https, compared with QNetworkAccessManager. The server is another process, so
// only the client's processor time is measured.

namespace {

// Part of the requested file's name, and also the length that the saved file must have.
constexpr int size = 100'000'000;

// Returns the file's address, or an empty string if the server can't be started.
const QString& fileOnServer()
{
    static QProcess server;
    static const QString url = [] {
        server.start(QCoreApplication::applicationDirPath() + "/servers", {"--port", "0"});
        while (!server.canReadLine()) {
            // Also gives up when nothing arrives within Qt's default time limit. The empty result
            // is kept like an address, so later calls don't try again.
            if (!server.waitForReadyRead())
                return QString();
        }
        QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
        configuration.addCaCertificates(qEnvironmentVariable("XDG_DATA_HOME") +
                                        "/corvane/servers/certificate.pem");
        QSslConfiguration::setDefaultConfiguration(configuration);
        // Runs when the application object is destroyed, so the server is stopped before its
        // static QProcess is destroyed.
        qAddPostRoutine([] {
            server.kill();
            server.waitForFinished();
        });
        // The server's first line is its address. The path is appended directly, so the line has
        // to end with a slash.
        return QString::fromUtf8(server.readLine()).trimmed() + QString("files/%1.bin").arg(size);
    }();
    return url;
}

QString target()
{
    return QDir::temp().filePath("download.bin");
}

} // namespace

static void DownloadToFile(benchmark::State& state)
{
    const QString url = fileOnServer();
    for (auto _ : state) {
        KDownloadTask task;
        QEventLoop loop;
        QObject::connect(&task, &KDownloadTask::onSuccess, &loop, &QEventLoop::quit);
        // The loop has to end on an error as well, or the benchmark would wait forever.
        QObject::connect(&task, &KDownloadTask::onError, &loop, [&](TASKID, const KDownloadErrorInfo& error) {
            state.SkipWithError(qPrintable(error.description));
            loop.quit();
        });
        task.attach(
            KDownloadMgr::defaultInstance()->createTask(KDownloadParams().setUrl(url).setSavePath(target())));
        task.run();
        loop.exec();
    }
    state.SetBytesProcessed(state.iterations() * size);
}
BENCHMARK(DownloadToFile)->Unit(benchmark::kMillisecond)->Iterations(5)->MeasureProcessCPUTime();

static void QtNetworkToFile(benchmark::State& state)
{
    const QString url = fileOnServer();
    QNetworkAccessManager network;
    for (auto _ : state) {
        // Opening for writing empties the file that the pass before has left.
        QFile file(target());
        if (!file.open(QFile::WriteOnly))
            return state.SkipWithError("no temporary file");
        const std::unique_ptr<QNetworkReply> reply(network.get(QNetworkRequest(url)));
        QEventLoop loop;
        // Written piece by piece, so the whole file is never collected in memory.
        QObject::connect(reply.get(), &QNetworkReply::readyRead, &loop,
                         [&] { file.write(reply->readAll()); });
        QObject::connect(reply.get(), &QNetworkReply::finished, &loop, &QEventLoop::quit);
        loop.exec();
        // The size check catches a download that ended early without an error.
        if (reply->error() != QNetworkReply::NoError || file.size() != size)
            return state.SkipWithError(qPrintable(reply->errorString()));
    }
    state.SetBytesProcessed(state.iterations() * size);
}
BENCHMARK(QtNetworkToFile)->Unit(benchmark::kMillisecond)->Iterations(5)->MeasureProcessCPUTime();

static const Beside besides[] = {
    {"Download a file, processor time", "DownloadToFile", "QNetworkAccessManager", "QtNetworkToFile"},
};
