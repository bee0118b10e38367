#include "apps/exporting/KExportPDFService.h"

#include "apps/exporting/Master.h"
#include "core/UsageEvents.h"
#include "platform/PerApplication.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "ui/icons/KFileFilter.h"

#include <QDir>
#include <QFileInfo>
#include <QProcess>
#include <QTemporaryDir>
#include <QTimer>

#include <chrono>

namespace {

using namespace std::chrono_literals;

constexpr auto ConnectionTime = 60s;
constexpr auto CancelDistance = 1s;
constexpr int CancelAttempts = 5;

QString appCodeOf(const QString& app)
{
    return QString::number(QStringList{"vek", "plix", "vorn"}.indexOf(app) + 1);
}

void report(const QString& app, bool isRunning)
{
    corvane::postUsageEvent(
        "tob_public_monitor_exportpdf_process",
        {{"plugin_name", "corvane"}, {"process", isRunning ? "1" : "0"}, {"apptype", app}});
}

} // namespace

struct KExportPDFService::Private
{
    enum State { Idle, Waiting, Exporting, Canceling };

    QStringList queue;
    State state = Idle;
    // The document that is being exported. The queue may have been replaced meanwhile.
    QString file;
    QString app;
    QString pdf;
    std::unique_ptr<QTemporaryDir> folder;
    // Limits the time for the program's start and for its response to a cancellation.
    QTimer limit;
    QTimer nextCancel;
    int cancels = 0;
    QPointer<Master> master;
    QPointer<QProcess> exporter;
};

KExportPDFService* KExportPDFService::instance()
{
    return perApplication<KExportPDFService>();
}

KExportPDFService::KExportPDFService(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->limit.setSingleShot(true);
    d->nextCancel.setSingleShot(true);
    connect(&d->limit, &QTimer::timeout, this, &KExportPDFService::onTimeOut);
    connect(&d->nextCancel, &QTimer::timeout, this, [this] {
        if (d->master)
            d->master->sendMessage({IPCMessage::Request, IPCMessage::Cancel});
    });
}

KExportPDFService::~KExportPDFService()
{
    abandon();
    // The folder is kept if the caller hasn't moved all PDFs.
    if (d->folder)
        QDir().rmdir(d->folder->path());
}

QString KExportPDFService::getAppNameByFileName(const QString& path)
{
    const QString suffix = QFileInfo(path).suffix();
    switch (suffix.isEmpty() ? FilterNone : KFileFilter::instance()->getFileFilterType(suffix)) {
    case FilterWriter:
        return "vek";
    case FilterPresentation:
        return "vorn";
    case FilterSpreadsheet:
        return "plix";
    case FilterPdf:
        return "pdf";
    default:
        return {};
    }
}

void KExportPDFService::setExportPdfFileList(const QStringList& files)
{
    d->queue.clear();
    for (const QString& file : files)
        d->queue << QDir::toNativeSeparators(file);
}

void KExportPDFService::startExportPdf()
{
    if (d->queue.isEmpty())
        return;
    abandon();
    const QString file = d->queue.first();
    d->file = file;
    d->app = getAppNameByFileName(file);
    if (d->app == "pdf") {
        d->queue.removeFirst();
        Q_EMIT selectedPdfPath(file);
        return;
    }
    d->pdf = freePdfPath();
    d->state = Private::Waiting;
    const QPointer<KExportPDFService> guard(this);
    Q_EMIT onStartExportPdf(file, d->pdf);
    if (!guard || d->state != Private::Waiting)
        return;
    Q_EMIT sendCollectInfo(appCodeOf(d->app));
    // A receiver may have cancelled the export.
    if (guard && d->state == Private::Waiting)
        d->limit.start(launch() ? ConnectionTime : 0s);
}

// Returns an unused path in a folder that only the user can read. It can contain earlier PDFs.
QString KExportPDFService::freePdfPath()
{
    // The system may have deleted the temporary folder.
    if (!d->folder || !QFileInfo::exists(d->folder->path())) {
        d->folder = std::make_unique<QTemporaryDir>(QDir::tempPath() + "/pdf-XXXXXX");
        d->folder->setAutoRemove(false);
    }
    const QString name = QFileInfo(d->queue.first()).completeBaseName();
    const QDir folder(d->folder->path());
    QString path = folder.filePath(name + ".pdf");
    for (int number = 1; QFileInfo::exists(path); ++number)
        path = folder.filePath(QString("%1(%2).pdf").arg(name, QString::number(number)));
    return path;
}

bool KExportPDFService::launch()
{
    const QString program = krt::dirs::app() + '/' + d->app;
    if (d->app.isEmpty() || !d->folder->isValid() || !krt::ksafe::KProcess::checkApplicationSafe(program))
        return false;
    const QString pipeName = "pipe_" + QUuid::createUuid().toString();
    auto* const master = new Master(pipeName, this);
    d->master = master;
    connect(master, &Master::connected, this, &KExportPDFService::sentFilePathToClient);
    connect(master, &Master::exportResult, this, &KExportPDFService::onExportResult);
    connect(master, &Master::cancelExportResult, this, &KExportPDFService::onCancelResult);
    connect(master, &Master::disconnected, this, &KExportPDFService::disconnected);
    if (!master->start())
        return false;

    auto* const exporter = new QProcess(this);
    d->exporter = exporter;
    exporter->setProcessChannelMode(QProcess::ForwardedChannels);
    // If the program ends before it has connected, the export has failed.
    const auto giveUp = [this, exporter] {
        if (exporter == d->exporter && d->state == Private::Waiting)
            d->limit.start(0s);
        exporter->deleteLater();
    };
    connect(exporter, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), this, giveUp);
    connect(exporter, &QProcess::errorOccurred, this, [=](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart)
            giveUp();
    });
    exporter->start(program, {'/' + d->app, "/w", "/quillane", "/from_quill", "/action=exportpdf",
                              "/pipename=" + pipeName, "-embedding"});
    report(d->app, true);
    return true;
}

void KExportPDFService::sentFilePathToClient()
{
    d->limit.stop();
    d->master->stop();
    if (d->state != Private::Waiting)
        return endConversation();
    d->state = Private::Exporting;
    const QFileInfo file(d->file);
    const QFileInfo pdf(d->pdf);
    d->master->sendMessage({IPCMessage::Request,
                            IPCMessage::Export,
                            {{"filepath", file.absolutePath()},
                             {"filename", file.fileName()},
                             {"outputpath", pdf.absolutePath()},
                             {"destname", pdf.fileName()}}});
}

void KExportPDFService::onExportResult(const QString& text)
{
    if (d->state != Private::Exporting)
        return;
    bool isNumber = false;
    int result = text.toInt(&isNumber);
    if (!isNumber || (result == 0 && QFileInfo(d->pdf).size() == 0))
        result = Failed;
    if (result == 0 && d->queue.value(0) == d->file)
        d->queue.removeFirst();
    endConversation();
    const QString pdf = d->pdf; // copied, because a receiver may start the next export
    if (result != 0)
        QFile::remove(pdf);
    Q_EMIT exportedPdfPath(result, pdf);
}

void KExportPDFService::disconnected()
{
    const bool hasFailed = d->state == Private::Exporting;
    endConversation();
    const QString pdf = d->pdf;
    QFile::remove(pdf);
    if (hasFailed)
        Q_EMIT exportedPdfPath(Failed, pdf, appCodeOf(d->app));
}

void KExportPDFService::onCancel()
{
    if (d->state != Private::Waiting && d->state != Private::Exporting)
        return;
    const bool isConnected = d->state == Private::Exporting;
    d->state = Private::Canceling;
    d->cancels = 0;
    if (!isConnected)
        return; // the program is asked to cancel when it has connected
    d->limit.start(ConnectionTime);
    d->master->sendMessage({IPCMessage::Request, IPCMessage::Cancel});
}

void KExportPDFService::onCancelResult(const QString& text)
{
    if (d->state != Private::Canceling)
        return;
    bool isNumber = false;
    const bool isCanceled = text.toInt(&isNumber) == 0 && isNumber;
    if (!isCanceled && ++d->cancels <= CancelAttempts) {
        d->nextCancel.start(CancelDistance);
        return;
    }
    endConversation();
    if (!isCanceled)
        killExporter();
    QFile::remove(d->pdf);
}

void KExportPDFService::onTimeOut()
{
    const bool wasWaiting = d->state == Private::Waiting;
    endConversation();
    killExporter();
    const QString pdf = d->pdf;
    QFile::remove(pdf);
    if (wasWaiting)
        Q_EMIT loadFailed(pdf);
}

// Asks the program to quit. Its connection is deleted later, because it may be emitting a signal.
void KExportPDFService::endConversation()
{
    d->state = Private::Idle;
    d->limit.stop();
    d->nextCancel.stop();
    if (!d->master)
        return;
    d->master->sendMessage({IPCMessage::Request, IPCMessage::Quit});
    d->master->disconnect(this);
    d->master->stop();
    d->master->deleteLater();
    d->master = nullptr;
}

// Stops a running export and deletes the incomplete PDF. A program that has finished may still be quitting,
// and isn't stopped.
void KExportPDFService::abandon()
{
    const bool isAtWork = d->state != Private::Idle;
    endConversation();
    if (isAtWork) {
        killExporter();
        QFile::remove(d->pdf);
    } else if (QProcess* const exporter = std::exchange(d->exporter, nullptr)) {
        exporter->disconnect(this);
        exporter->setParent(nullptr);
        if (exporter->state() == QProcess::NotRunning)
            exporter->deleteLater();
        else
            connect(exporter, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), exporter,
                    &QObject::deleteLater);
    }
}

void KExportPDFService::killExporter()
{
    QProcess* const exporter = d->exporter;
    d->exporter = nullptr;
    if (!exporter || exporter->state() == QProcess::NotRunning)
        return;
    exporter->kill();
    report(d->app, false);
}

#include "moc_KExportPDFService.cpp"
