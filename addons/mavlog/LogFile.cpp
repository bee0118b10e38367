/*
 * Appends lines to one file per process and limits the size and number of such files. The first
 * write() opens the file, which fixes the path, takes a shared lock as a sign of use and removes
 * old files. The public methods lock m_mutex; the private ones expect it to be locked already and
 * must not lock it again, since std::mutex isn't recursive.
 */
#include "LogFile.h"

#include "LogLine.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <string_view>
#include <vector>

#include <dirent.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

constexpr size_t MaximumFileSize = 2 * 1024 * 1024;
constexpr size_t MaximumFiles = 20;
// Fewer than the maximum, so that most programs don't remove files at their start.
constexpr size_t RemainingFiles = 15;
constexpr const char* Ending = ".log";
// Also ends with ".log", so removeOldFiles() counts previous parts, too.
constexpr const char* PreviousEnding = ".previous.log";

std::string stateFolder()
{
    // Like for every XDG folder, a relative path must be ignored.
    const char* state = std::getenv("XDG_STATE_HOME");
    if (state && *state == '/')
        return state;
    const char* home = std::getenv("HOME");
    // Without a usable HOME the user database decides, and /tmp is the last resort.
    if (!home || *home != '/') {
        const passwd* user = getpwuid(getuid());
        home = user ? user->pw_dir : "/tmp";
    }
    return std::string(home) + "/.local/state";
}

// Keeps a name from leading to another folder: "my app/1" becomes "my_app_1", and ".." becomes
// "_..". An empty name becomes "_".
std::string asFileName(std::string text)
{
    std::replace_if(
        text.begin(), text.end(), [](unsigned char c) { return c < 0x20 || c == '/' || c == ' '; }, '_');
    if (text.size() > 64)
        text.resize(64);
    return text.empty() || text.front() == '.' ? '_' + text : text;
}

bool endsWith(std::string_view text, std::string_view ending)
{
    return text.size() >= ending.size() &&
           text.compare(text.size() - ending.size(), ending.size(), ending) == 0;
}

// Doesn't delete the file while its process is running, which has locked it.
bool removeUnlessInUse(const std::string& path)
{
    // A symbolic link can't be opened this way and is therefore left alone.
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NOFOLLOW);
    if (file < 0)
        return false;
    // The exclusive lock fails at once while another open file holds the shared lock from
    // LogFile::open(). That also applies within one process, so it doesn't remove its own current
    // file.
    const bool removed = flock(file, LOCK_EX | LOCK_NB) == 0 && unlink(path.c_str()) == 0;
    ::close(file);
    return removed;
}

} // namespace

LogFile& LogFile::instance()
{
    static auto* file = new LogFile;
    return *file;
}

void LogFile::setName(const std::string& name)
{
    std::lock_guard lock(m_mutex);
    m_name = asFileName(name);
}

void LogFile::setProduct(const std::string& product)
{
    std::lock_guard lock(m_mutex);
    m_product = asFileName(product);
}

const std::string& LogFile::folder()
{
    std::lock_guard lock(m_mutex);
    return fixedFolder();
}

const std::string& LogFile::fixedFolder()
{
    // Built from the product name at the first use only, so setProduct() has no effect afterwards.
    if (m_folder.empty())
        m_folder = stateFolder() + '/' + m_product + "/log";
    return m_folder;
}

void LogFile::write(const std::string& line)
{
    std::lock_guard lock(m_mutex);
    // A forked child writes to a file of its own.
    if (m_process != processId())
        close();
    // Checked before writing, so a line isn't divided between two parts.
    if (m_file >= 0 && m_size + line.size() > MaximumFileSize)
        startNextPart();
    if (m_file < 0 && !open())
        return;

    ssize_t written;
    do
        written = ::write(m_file, line.data(), line.size());
    while (written < 0 && errno == EINTR);
    // m_size must keep matching the real length, because ftruncate() cuts back to it after an
    // incomplete write. If cutting fails, too, the partial line is counted.
    if (written == ssize_t(line.size()))
        m_size += line.size();
    else if (written > 0 &&
             ftruncate(m_file, off_t(m_size)) != 0) // the disk is full: removes the incomplete line
        m_size += size_t(written);
}

bool LogFile::open()
{
    // The first failure is final: later lines are dropped, and the message on stderr isn't
    // repeated.
    if (m_failed)
        return false;

    // An error isn't examined here, because opening the file below would then fail and report it.
    std::error_code error;
    std::filesystem::create_directories(fixedFolder(), error);
    // Empty at the first opening and after a fork. After startNextPart() the path is kept, so the
    // new part gets the same name. The process id separates programs that start in the same
    // second.
    if (m_path.empty()) {
        chmod(m_folder.c_str(), S_IRWXU);
        const time_t now = time(nullptr);
        tm local;
        localtime_r(&now, &local);
        char date[32];
        std::strftime(date, sizeof date, "%Y%m%d-%H%M%S", &local);
        m_path = m_folder + '/' + m_name + '-' + date + '-' + std::to_string(processId()) + Ending;
    }

    // O_APPEND puts each line at the current end, even after ftruncate() has shortened the file.
    m_file =
        ::open(m_path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC | O_NOFOLLOW, S_IRUSR | S_IWUSR);
    if (m_file < 0) {
        m_failed = true;
        std::fprintf(stderr, "Can't write the log %s: %s\n", m_path.c_str(), std::strerror(errno));
        return false;
    }
    // Must come before removeOldFiles(), here and in other processes, since the lock is what marks
    // the file as used.
    flock(m_file, LOCK_SH | LOCK_NB);
    struct stat status;
    m_size = fstat(m_file, &status) == 0 ? size_t(status.st_size) : 0;
    m_process = processId();
    removeOldFiles();
    return true;
}

void LogFile::close()
{
    if (m_file >= 0)
        ::close(m_file);
    m_file = -1;
    m_path.clear();
}

void LogFile::startNextPart()
{
    // A copy, because close() clears m_path.
    const std::string path = m_path;
    const std::string previous = path.substr(0, path.size() - std::strlen(Ending)) + PreviousEnding;
    // If renaming fails, the file is emptied in place, and if that fails, too, it is removed.
    // Otherwise the next part would continue the full file.
    if (std::rename(path.c_str(), previous.c_str()) != 0 && ftruncate(m_file, 0) != 0)
        std::remove(path.c_str());
    close();
    m_path = path;
}

// Each program calls this at its start. So std::filesystem, which creates a path for each entry, is only used
// if there are too many files.
void LogFile::removeOldFiles() const
{
    namespace fs = std::filesystem;
    std::vector<std::pair<fs::file_time_type, std::string>> files;
    DIR* const folder = opendir(m_folder.c_str());
    if (!folder)
        return;
    while (const dirent* const entry = readdir(folder)) {
        if (endsWith(entry->d_name, Ending))
            files.emplace_back(fs::file_time_type(), entry->d_name);
    }
    closedir(folder);
    if (files.size() <= MaximumFiles)
        return;
    std::error_code error;
    for (auto& [written, path] : files) {
        path = m_folder + '/' + path;
        // On an error this returns the earliest possible time, so such a file is sorted to the
        // front.
        written = fs::last_write_time(path, error);
    }
    std::sort(files.begin(), files.end());
    size_t count = files.size();
    // Goes from the oldest to the newest: of 21 files it removes 6. Files in use don't count as
    // removed, so newer ones are tried instead.
    for (auto file = files.begin(); file != files.end() && count > RemainingFiles; ++file) {
        if (removeUnlessInUse(file->second))
            --count;
    }
}
