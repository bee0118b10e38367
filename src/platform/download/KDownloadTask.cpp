/*
 * Runs the transfer of an attached ID and turns its signals into those of the task. attach() takes
 * the parameters from the manager, run() creates a transfer and connects to it, and the handler of
 * its end stores the result before the final signals go out. Starting, cancelling and detaching
 * raise a counter, which makes handlers connected earlier ineffective.
 */
#include "platform/download/KDownloadTask.h"

#include "platform/download/HttpRules.h"
#include "platform/download/NetworkLibrary.h"

#include <QPointer>

struct KDownloadTask::Private
{
    // Disconnects from the current transfer.
    void leave()
    {
        // Raised even if there is no transfer, so that signals still queued from an earlier one no
        // longer match.
        ++run;
        if (transfer)
            transfer->remove();
        transfer = nullptr;
    }

    // Returns false if a receiver of the signal has ended the transfer or deleted the task.
    bool setStatus(KDownloadTask* task, DownloadStatus now)
    {
        // Stored before the signal, so a receiver that calls status() already gets the new value.
        const DownloadStatus before = std::exchange(status, now);
        if (before == now)
            return true;
        // Deleting the task also destroys this struct, so `alive` must be tested before `run` is
        // read.
        const QPointer<KDownloadTask> alive = task;
        const int current = run;
        Q_EMIT task->onStatus(id, before, now);
        return alive && run == current;
    }

    bool isUnderWay() const { return status == DownloadStatus::Pending || status == DownloadStatus::Running; }

    TASKID id = 0;
    // Stays true after a transfer has ended, so run() can start the same parameters again.
    bool isAttached = false;
    KDownloadParams params;
    Transfer::Limits limits;
    // Null unless a transfer is in progress. While it is set, run() refuses to start another.
    Transfer* transfer = nullptr;
    int run = 0; // distinguishes late signals of earlier transfers
    DownloadStatus status = DownloadStatus::Idle;
    QByteArray data;
    http::Response response;
};

KDownloadTask::KDownloadTask(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    // Needed for connections by name and to other threads.
    qRegisterMetaType<TASKID>("TASKID");
    qRegisterMetaType<KDownloadErrorInfo>();
    qRegisterMetaType<DownloadStatus>();
}

KDownloadTask::~KDownloadTask()
{
    // Disconnected first, because the transfer may be deleted on its thread at the same time as this object.
    if (d->transfer)
        disconnect(d->transfer, nullptr, this, nullptr);
    d->leave();
}

void KDownloadTask::setOption(DownloadOption option, const qint32* value)
{
    // Read immediately, so `value` must not be null but needn't outlive the call.
    const std::chrono::seconds time(*value);
    if (option == DownloadOption::AnswerTimeout)
        d->limits.answer = time;
    else
        d->limits.silence = time;
}

void KDownloadTask::attach(TASKID id, KDownloadMgr* manager)
{
    detach();
    d->id = id;
    // With an unknown ID, this sets `isAttached` to false, and run() then returns false.
    d->params = (manager ? manager : KDownloadMgr::defaultInstance())->take(id, &d->isAttached);
}

bool KDownloadTask::run()
{
    if (!d->isAttached || d->transfer || !http::canSend())
        return false;
    d->data.clear();
    d->response = {};
    d->transfer = platform::network::createTransfer(d->params, d->limits);
    // On a new task, attach() makes the counter 1 and run() 2. If cancel() makes it 3 and the next
    // run() 4, late signals that carry 2 are dropped.
    const int run = ++d->run;
    const auto ifCurrent = [this, run](auto function) {
        return [this, run, function](const auto&... values) {
            if (d->run == run)
                function(values...);
        };
    };
    connect(d->transfer, &Transfer::moving, this, ifCurrent([this](bool isMoving) {
                d->setStatus(this, isMoving ? DownloadStatus::Running : DownloadStatus::Pending);
            }));
    connect(d->transfer, &Transfer::advanced, this,
            ifCurrent([this](qint64 total, qint64 done) { Q_EMIT onProgress(d->id, total, done); }));
    connect(d->transfer, &Transfer::ended, this, ifCurrent([this](const Transfer::Result& result) {
                // Cleared before any signal, so that a receiver can call run() again. In that case
                // the counter has changed, and the old result is not reported below.
                d->transfer->remove();
                d->transfer = nullptr;
                d->data = result.data;
                d->response = result.response;
                const bool isGood = result.error.errorCode == 0;
                if (!d->setStatus(this, isGood ? DownloadStatus::Finished : DownloadStatus::Failed))
                    return;
                if (isGood)
                    Q_EMIT onSuccess(d->id, result.text);
                else
                    Q_EMIT onError(d->id, result.error);
            }));
    d->transfer->start();
    // Comes last, because a receiver may delete this object. No member may be used after it.
    d->setStatus(this, DownloadStatus::Pending);
    return true;
}

void KDownloadTask::cancel()
{
    if (!d->isUnderWay())
        return;
    // The transfer is gone before the signal, so a receiver may start the next run.
    d->leave();
    d->setStatus(this, DownloadStatus::Cancelled);
}

void KDownloadTask::detach()
{
    d->leave();
    d->isAttached = false;
    // Set directly, so onStatus() is not emitted. The limits from setOption() are kept for the
    // next transfer.
    d->status = DownloadStatus::Idle;
    d->data.clear();
    d->response = {};
}

DownloadStatus KDownloadTask::status() const
{
    return d->status;
}

QByteArray KDownloadTask::getData() const
{
    return d->data;
}

http::Response KDownloadTask::response() const
{
    return d->response;
}

#include "moc_KDownloadTask.cpp"
