#include "filedialog/DriveAnswer.h"

#include <QFileInfo>

#include <algorithm>
#include <chrono>
#include <future>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds Patience(3);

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

bool answersInTime(const QString& path)
{
    std::future<bool> question = ask([path] {
        QFileInfo(path).exists();
        return true;
    });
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
        if (answerOf(questions[size_t(index)], end, false))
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
