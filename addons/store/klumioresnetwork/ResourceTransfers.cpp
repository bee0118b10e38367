/*
 * Runs downloads and uploads and reports their progress and outcome through callbacks. Both kinds
 * register a task under a key with begin(), connect their own success handler and start the task
 * with run(). A download is then checked and, if wanted, unpacked in the background. Outcomes pass
 * through cancel(), which removes the entry from m_transfers, so a failure or a finished
 * installation that finds no entry stays silent.
 */
#include "ResourceTransfers.h"

#include "core/BackgroundTasks.h"
#include "platform/download/KDownloadTask.h"
#include "runtime/archives/K7z.h"
#include "runtime/threads/KAsyncTask.h"

#include <QCryptographicHash>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QUuid>

using namespace klumioresnetwork;

namespace {

// Checks and unpacks a downloaded resource. Returns the error, or an empty string.
QString install(const QJsonObject& save, const QJsonObject& resource, DownloadSuccessInfo& result,
                DownloadFailInfo::Step& step)
{
    // Set before each stage, so that the caller knows on return which one failed.
    step = DownloadFailInfo::Check;
    QFile file(result.saveFilePath);
    // A resource without a path was downloaded to memory and is already in the data. The content
    // of a saved file replaces the data, because the digest is calculated from it.
    if (!result.saveFilePath.isEmpty() && file.open(QFile::ReadOnly))
        result.data = file.readAll();
    const QByteArray digest = QCryptographicHash::hash(result.data, QCryptographicHash::Md5).toHex();
    // toHex() gives lower-case digits, so the expected digest is converted too: "AB12" matches
    // "ab12".
    if (save["bCheckMd5"].toBool() && resource["md5"].toString().toLower().toLatin1() != digest) {
        file.remove();
        return "the file isn't the one that was wanted";
    }
    // Can't be done earlier, because the check needs the data.
    if (!save["bReturnByteArray"].toBool())
        result.data.clear();
    if (!save["bUnzip"].toBool())
        return {};
    step = DownloadFailInfo::Installation;
    QString error;
    const QString folder = save["installFilePath"].toString();
    if (!K7z::extractSync(result.saveFilePath, folder, "/", false, nullptr, &error, nullptr))
        return "it can't be unpacked: " + error;
    // Set only after unpacking has succeeded; otherwise it stays empty.
    result.installFilePath = folder;
    return {};
}

// Checks and unpacks a downloaded resource in the background.
class Installation : public corvane::KAsyncTask
{
public:
    using Done = std::function<void(const QString& error, DownloadFailInfo::Step step,
                                    const DownloadSuccessInfo& result)>;

    Installation(const QJsonObject& save, const QJsonObject& resource, DownloadSuccessInfo result, Done done)
        : m_save(save)
        , m_resource(resource)
        , m_result(std::move(result))
        , m_done(std::move(done))
    {}
    // Works only on the members, which are copies, so it doesn't touch m_transfers from the
    // background. The outcome waits in them for onRunComplete().
    void doRun() override { m_error = install(m_save, m_resource, m_result, m_step); }
    void onRunComplete() override { m_done(m_error, m_step, m_result); }

private:
    const QJsonObject m_save;
    const QJsonObject m_resource;
    DownloadSuccessInfo m_result;
    const Done m_done;
    DownloadFailInfo::Step m_step = DownloadFailInfo::Check;
    QString m_error;
};

} // namespace

ResourceTransfers::ResourceTransfers(QObject* parent)
    : QObject(parent)
{}

QString ResourceTransfers::begin(const QJsonObject& request, const Progress& progress, const Failure& failure)
{
    // The caller's key is used only if it is free. If two transfers ask for "a" at the same time,
    // the second gets a new unique key, so callers must go on with the returned one.
    QString key = request["resourceKey"].toString();
    if (key.isEmpty() || m_transfers.contains(key))
        key = QUuid::createUuid().toString();
    auto* const task = new KDownloadTask(this);
    m_transfers[key].task = task;
    // A missing timeout reads as 0 and leaves the task's own setting.
    const qint32 seconds = request["commonArgs"]["timeout"].toInt();
    if (seconds > 0)
        task->setOption(DownloadOption::AnswerTimeout, &seconds);
    connect(task, &KDownloadTask::onProgress, this, [=](TASKID, qint64 total, qint64 done) {
        // Rounds down, so 199 of 200 bytes give 99. While the total size is unknown, the result is
        // 0.
        const int percent = total > 0 ? int(done * 100 / total) : 0;
        // Stores the new value in any case, but calls back only when the whole percentage has
        // changed, not for every received block.
        if (std::exchange(m_transfers[key].percent, percent) != percent && progress)
            progress(key, percent);
    });
    connect(task, &KDownloadTask::onError, this, [=](TASKID, const KDownloadErrorInfo& error) {
        fail(key, failure,
             {error.errorCode, error.httpStatusCode, DownloadFailInfo::Transfer, error.description, {}});
    });
    return key;
}

// Must come after the signals are connected, because the task can report as soon as it runs. The
// refusal is the error text for a task that doesn't start.
void ResourceTransfers::run(const QString& key, const QJsonObject& request, KDownloadParams& parameters,
                            const Failure& failure, const QString& refusal)
{
    const QJsonObject headers = request["commonArgs"]["headers"].toObject();
    for (auto header = headers.begin(); header != headers.end(); ++header)
        parameters.setHeader(header.key(), header->toString());
    KDownloadTask* const task = m_transfers[key].task;
    task->attach(KDownloadMgr::defaultInstance()->createTask(parameters));
    // Fails later, so that the caller gets the key first.
    if (!task->run())
        QMetaObject::invokeMethod(
            this,
            [=] {
                // If the caller cancels before this runs, fail() finds no entry and doesn't call
                // back.
                fail(key, failure, {0, 0, DownloadFailInfo::Request, refusal, {}});
            },
            Qt::QueuedConnection);
}

void ResourceTransfers::fail(const QString& key, const Failure& failure, const DownloadFailInfo& information)
{
    // A cancelled transfer has no callback.
    if (cancel(key) && failure)
        failure(key, information);
}

QString ResourceTransfers::download(const QJsonObject& request, const DownloadSuccess& success,
                                    const Progress& progress, const Failure& failure)
{
    const QJsonObject resource = request["resourceArgs"].toObject();
    const QJsonObject save = request["saveArgs"].toObject();
    const QString key = begin(request, progress, failure);
    KDownloadTask* const task = m_transfers[key].task;
    KDownloadParams parameters;
    parameters.setUrl(resource["urls"].toArray().first().toString())
        .setSavePath(save["saveFilePath"].toString())
        .setPriority(request["methodInfo"]["priority"].toInt() > 0 ? KDownloadParams::High
                                                                   : KDownloadParams::Normal);
    // The entry stays until the installation has finished, so the key can still be cancelled
    // meanwhile. That doesn't stop the installation, but finish() then finds no entry and calls
    // neither callback.
    connect(task, &KDownloadTask::onSuccess, this, [=](TASKID, const QString& path) {
        // The installation can outlast this object, so it holds a QPointer, which becomes null
        // when the object is deleted.
        const auto finish = [=, self = QPointer<ResourceTransfers>(this)](const QString& error,
                                                                          DownloadFailInfo::Step step,
                                                                          const DownloadSuccessInfo& result) {
            if (self && !error.isEmpty())
                self->fail(key, failure, {0, 0, step, error, {}});
            else if (self && self->cancel(key) && success)
                success(key, result);
        };
        if (!corvane::runInBackground(new Installation(save, resource, {path, {}, task->getData()}, finish)))
            fail(key, failure, {0, 0, DownloadFailInfo::Check, "the program ends", {}});
    });
    run(key, request, parameters, failure, "there is no address");
    return key;
}

QString ResourceTransfers::upload(const QJsonObject& request, const QByteArray& data,
                                  const UploadSuccess& success, const Progress& progress,
                                  const Failure& failure)
{
    const QString key = begin(request, progress, failure);
    KDownloadTask* const task = m_transfers[key].task;
    // A path takes precedence: the file is uploaded if there is one, and otherwise the data is
    // posted.
    const QString file = request["uploadFilePath"].toString();
    KDownloadParams parameters;
    parameters.setUrl(request["resourceArgs"]["urls"].toArray().first().toString())
        .setOperation(file.isEmpty() ? KDownloadParams::Post : KDownloadParams::Upload)
        .setUploadFilePath(file)
        .setUploadData(data);
    // Removes the entry before the callback, which can therefore start another upload with the
    // same key.
    connect(task, &KDownloadTask::onSuccess, this, [=](TASKID, const QString& answer) {
        cancel(key);
        if (success)
            success(key, {200, answer.toUtf8()});
    });
    run(key, request, parameters, failure, "there is nothing to send");
    return key;
}

bool ResourceTransfers::cancel(const QString& key)
{
    // For an unknown key, take() returns an empty transfer without a task. This also makes a
    // second call for the same key harmless.
    const Transfer transfer = m_transfers.take(key);
    if (!transfer.task)
        return false;
    // Disconnected first, so that a signal caused by cancelling can't lead back to fail().
    transfer.task->disconnect(this);
    transfer.task->cancel();
    // Deleted later, because this is often called from a handler of the task's own signal.
    transfer.task->deleteLater();
    return true;
}

// Gives an empty object for a key that is unknown, cancelled or finished. The progress is the last
// stored percentage, from 0 at the start.
QJsonObject ResourceTransfers::information(const QString& key) const
{
    const auto transfer = m_transfers.find(key);
    if (transfer == m_transfers.end() || !transfer->task)
        return {};
    return {{"downloadstatus", int(transfer->task->status())}, {"progress", transfer->percent}};
}

#include "moc_ResourceTransfers.cpp"
