/*
 * Reads the state of folders without making the caller wait for a silent drive beyond a deadline.
 * Each question runs in a detached thread, and its answer arrives through a future. Callers wait
 * for the future until the deadline; where a late answer still matters, a timer in the context's
 * thread polls the same future until the answer is there.
 */
#include "filedialog/DriveAnswer.h"

#include "filedialog/KFileDialogEx.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QFileInfo>
#include <QTimer>

#include <chrono>
#include <future>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;
using Question = std::future<FolderState>;

constexpr std::chrono::milliseconds Patience(200);

FolderState readState(const QString& folder)
{
    const QFileInfo info(folder);
    if (!info.isDir())
        return FolderState::Missing;
    return info.isReadable() && info.isExecutable() ? FolderState::Open : FolderState::Forbidden;
}

// Reads the folder's state in a thread of its own. If the drive doesn't answer, the thread lasts until the
// process ends.
Question ask(const QString& folder)
{
    // A future from a promise doesn't wait for the thread when it is destroyed, unlike one from
    // std::async, so a caller can drop an unanswered question.
    std::promise<FolderState> promise;
    Question question = promise.get_future();
    std::thread([folder, promise = std::move(promise)]() mutable {
        const FolderState state = readState(folder);
        // If the drive has just woken up, the first call can have failed.
        promise.set_value(state == FolderState::Missing ? readState(folder) : state);
    }).detach();
    return question;
}

// A result other than Silent takes the answer out of the future, so the question mustn't be used
// again after it. An end that has already passed makes this a poll that doesn't wait.
FolderState answerOf(Question& question, Clock::time_point end)
{
    return question.wait_until(end) == std::future_status::ready ? question.get() : FolderState::Silent;
}

// Calls answered in the context's thread when there is an answer, however long that takes.
void whenAnswered(Question question, QObject* context, std::function<void(FolderState)> answered)
{
    constexpr int interval = 100;
    // The timer belongs to the context, so if the context is destroyed first, answered isn't
    // called.
    auto* const timer = new QTimer(context);
    const auto pending = std::make_shared<Question>(std::move(question));
    QObject::connect(timer, &QTimer::timeout, context, [timer, pending, answered = std::move(answered)] {
        const FolderState state = answerOf(*pending, Clock::now());
        if (state == FolderState::Silent)
            return;
        // Stops first, because answered may run an event loop, in which a further tick would use
        // the emptied future.
        timer->stop();
        timer->deleteLater();
        answered(state);
    });
    timer->start(interval);
}

} // namespace

FolderState folderState(const QString& folder)
{
    if (folder.isEmpty())
        return FolderState::Missing;
    Question question = ask(folder);
    return answerOf(question, Clock::now() + Patience);
}

bool isUsable(FolderState state)
{
    return state == FolderState::Open || state == FolderState::Silent;
}

void whenFolderAnswers(const QString& folder, QObject* context, std::function<void(FolderState)> answered)
{
    whenAnswered(ask(folder), context, std::move(answered));
}

QStringList probableFolders(const QStringList& folders, QObject* context,
                            const std::function<void(const QString& folder)>& missing)
{
    std::vector<Question> questions;
    for (const QString& folder : folders)
        questions.push_back(ask(folder));
    // The threads are all started before this and share one end, so ten silent folders cost 0.2
    // seconds together, not two.
    const Clock::time_point end = Clock::now() + Patience;
    QStringList probable;
    for (int index = 0; index < folders.size(); ++index) {
        Question& question = questions[size_t(index)];
        const QString& folder = folders[index];
        const FolderState state = answerOf(question, end);
        if (state == FolderState::Silent)
            whenAnswered(std::move(question), context, [missing, folder](FolderState late) {
                if (late == FolderState::Missing)
                    missing(folder);
            });
        if (state != FolderState::Missing)
            probable.append(folder);
    }
    return probable;
}

bool awaitDrive(const QString& path, QWidget* window)
{
    Question question = ask(path);
    // On slow connections, the message would otherwise flash at each file.
    if (answerOf(question, Clock::now() + 5 * Patience) != FolderState::Silent)
        return true;
    NuvoContentDlg notice(window, NuvoContentDlg::WaitingIcon);
    notice.setTitle(window->windowTitle());
    notice.setContent(plainToolTip(KFileDialogEx::tr("%1\nWaiting for this drive to answer.").arg(path)));
    notice.setOnlyButton(NuvoContentDlg::RightButton);
    // The timer ticks in the event loop of exec(). As a child of the notice it can't outlive it,
    // which keeps the captured reference valid. Any state closes the notice, even Missing, because
    // only the drive's answer counts.
    whenAnswered(std::move(question), &notice, [&notice](FolderState) { notice.done(QDialog::Accepted); });
    return notice.exec() == QDialog::Accepted;
}
