#include "filedialog/DriveAnswer.h"

#include "filedialog/KFileDialogEx.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QFileInfo>
#include <QTimer>

#include <algorithm>
#include <chrono>
#include <future>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds Patience(3);
constexpr std::chrono::milliseconds ShortPatience(200);

// Answers the question in a thread of its own. If a drive doesn't answer, the thread lasts until the process
// ends.
template<typename Question, typename Answer = std::invoke_result_t<Question>>
std::future<Answer> ask(Question question)
{
    std::promise<Answer> promise;
    std::future<Answer> answer = promise.get_future();
    std::thread([question, promise = std::move(promise)]() mutable {
        promise.set_value(question());
    }).detach();
    return answer;
}

template<typename Answer>
Answer answerOf(std::future<Answer>& question, Clock::time_point end, Answer otherwise)
{
    return question.wait_until(end) == std::future_status::ready ? question.get() : otherwise;
}

// Starts all questions at the same time.
std::vector<std::future<bool>> askForFolders(const QStringList& folders)
{
    std::vector<std::future<bool>> questions;
    for (const QString& folder : folders)
        questions.push_back(ask([folder] { return QFileInfo(folder).isDir(); }));
    return questions;
}

std::future<bool> askForDrive(const QString& path)
{
    return ask([path] {
        QFileInfo(path).exists();
        return true;
    });
}

// Calls answered in the context's thread when there is an answer, however long that takes.
void whenAnswered(std::future<bool> question, QObject* context, std::function<void(bool)> answered)
{
    constexpr int interval = 100;
    auto* const timer = new QTimer(context);
    const auto pending = std::make_shared<std::future<bool>>(std::move(question));
    QObject::connect(timer, &QTimer::timeout, context, [timer, pending, answered = std::move(answered)] {
        if (pending->wait_until(Clock::now()) != std::future_status::ready)
            return;
        timer->stop();
        timer->deleteLater();
        answered(pending->get());
    });
    timer->start(interval);
}

} // namespace

FolderState folderState(const QString& folder)
{
    if (folder.isEmpty())
        return FolderState::Missing;
    std::future<FolderState> question = ask([folder] {
        const QFileInfo info(folder);
        if (!info.isDir())
            return FolderState::Missing;
        return info.isReadable() && info.isExecutable() ? FolderState::Open : FolderState::Forbidden;
    });
    return answerOf(question, Clock::now() + Patience, FolderState::Silent);
}

bool isUsable(FolderState state)
{
    return state == FolderState::Open || state == FolderState::Silent;
}

bool answersInTime(const QString& path)
{
    std::future<bool> question = askForDrive(path);
    return answerOf(question, Clock::now() + Patience, false);
}

bool canLookInto(const QString& folder)
{
    return folderState(folder) == FolderState::Open;
}

QStringList existingFolders(const QStringList& folders)
{
    std::vector<std::future<bool>> questions = askForFolders(folders);
    const Clock::time_point end = Clock::now() + Patience;
    QStringList existing;
    for (int index = 0; index < folders.size(); ++index) {
        if (answerOf(questions[size_t(index)], end, true))
            existing.append(folders[index]);
    }
    return existing;
}

int indexOfExisting(const QStringList& folders)
{
    std::vector<std::future<bool>> questions = askForFolders(folders);
    const Clock::time_point end = Clock::now() + Patience;
    const auto found = std::find_if(questions.begin(), questions.end(), [end](std::future<bool>& question) {
        return answerOf(question, end, false);
    });
    return found == questions.end() ? -1 : int(found - questions.begin());
}

QStringList probableFolders(const QStringList& folders, QObject* context,
                            const std::function<void(const QString& folder)>& missing)
{
    std::vector<std::future<bool>> questions = askForFolders(folders);
    const Clock::time_point end = Clock::now() + ShortPatience;
    QStringList probable;
    for (int index = 0; index < folders.size(); ++index) {
        std::future<bool>& question = questions[size_t(index)];
        const QString& folder = folders[index];
        if (question.wait_until(end) != std::future_status::ready)
            whenAnswered(std::move(question), context, [missing, folder](bool exists) {
                if (!exists)
                    missing(folder);
            });
        else if (!question.get())
            continue;
        probable.append(folder);
    }
    return probable;
}

void whenDriveAnswers(const QString& path, QObject* context, std::function<void()> answered)
{
    whenAnswered(askForDrive(path), context, [answered = std::move(answered)](bool) { answered(); });
}

bool awaitDrive(const QString& path, QWidget* window)
{
    if (answersInTime(path))
        return true;
    NuvoContentDlg notice(window, NuvoContentDlg::WaitingIcon);
    notice.setTitle(window->windowTitle());
    notice.setContent(plainToolTip(KFileDialogEx::tr("%1\nWaiting for this drive to answer.").arg(path)));
    notice.setOnlyButton(NuvoContentDlg::RightButton);
    whenDriveAnswers(path, &notice, [&notice] { notice.done(QDialog::Accepted); });
    return notice.exec() == QDialog::Accepted;
}
