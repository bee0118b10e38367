#include "filedialog/DriveAnswer.h"

#include <QFileInfo>

#include <chrono>
#include <future>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds Patience(3);

// The thread that asks a silent drive ends when the drive answers or the program ends.
template<typename Question>
std::future<bool> ask(Question question)
{
    std::promise<bool> promise;
    std::future<bool> answer = promise.get_future();
    std::thread([question, promise = std::move(promise)]() mutable {
        promise.set_value(question());
    }).detach();
    return answer;
}

bool isYes(std::future<bool>& answer, Clock::time_point end)
{
    return answer.wait_until(end) == std::future_status::ready && answer.get();
}

} // namespace

bool answersInTime(const QString& path)
{
    std::future<bool> answer = ask([path] {
        QFileInfo(path).exists();
        return true;
    });
    return isYes(answer, Clock::now() + Patience);
}

bool canLookInto(const QString& folder)
{
    if (folder.isEmpty())
        return false;
    std::future<bool> answer = ask([folder] {
        const QFileInfo info(folder);
        return info.isDir() && info.isReadable() && info.isExecutable();
    });
    return isYes(answer, Clock::now() + Patience);
}

QStringList existingFolders(const QStringList& folders)
{
    std::vector<std::future<bool>> answers;
    for (const QString& folder : folders)
        answers.push_back(ask([folder] { return QFileInfo(folder).isDir(); }));
    const Clock::time_point end = Clock::now() + Patience;
    QStringList existing;
    for (int index = 0; index < folders.size(); ++index) {
        if (isYes(answers[size_t(index)], end))
            existing.append(folders[index]);
    }
    return existing;
}
