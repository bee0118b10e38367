#include "platform/SettingsStore.h"

#include "platform/Diagnostics.h"
#include "platform/FileDescriptor.h"
#include "platform/IniFormat.h"
#include "platform/UseLock.h"
#include "platform/UserFolder.h"

#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <tuple>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {

namespace {

constexpr qint64 NanosecondsPerSecond = 1000000000;
// Appended to the file's name.
constexpr char LastFile[] = ".last";
constexpr char EarlierFile[] = ".earlier";
constexpr auto TimeBetweenLooks = std::chrono::milliseconds(50);
constexpr int LongestWait = 5000; // in milliseconds, for another program that writes and may be stopped
// Programs read the same few hundred values again and again.
constexpr int MostAnswers = 10000;

QString configFolder(QSettings::Scope scope)
{
    if (scope == QSettings::UserScope)
        return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
    const QString folders = QFile::decodeName(qgetenv("XDG_CONFIG_DIRS"));
    const QString first = folders.section(':', 0, 0, QString::SectionSkipEmpty);
    return first.isEmpty() ? "/etc/xdg" : first;
}

qint64 changeTime(const struct stat& state)
{
    return state.st_mtim.tv_sec * NanosecondsPerSecond + state.st_mtim.tv_nsec;
}

bool writeAll(int descriptor, const QByteArray& text)
{
    for (qint64 done = 0; done < text.size();) {
        const ssize_t written = ::write(descriptor, text.constData() + done, size_t(text.size() - done));
        if (written < 0 && errno != EINTR)
            return false;
        done += qMax<qint64>(written, 0);
    }
    // Network drives report only when a descriptor is closed that they are full.
    return ::close(::dup(descriptor)) == 0;
}

void reportFailure(const QString& filePath, const char* action)
{
    report(Severity::Error, "settings",
           QString("%1: can't %2: %3").arg(filePath, action, QString::fromLocal8Bit(std::strerror(errno))));
}

// Returns whether the text is what a power failure leaves of a file: on some file systems nothing, on others
// zeros.
bool isLost(const QByteArray& text)
{
    return text.isEmpty() || text[0] == '\0';
}

bool isLostFile(const QByteArray& name)
{
    QFile file(QFile::decodeName(name));
    return !file.open(QIODevice::ReadOnly | QIODevice::Unbuffered) || isLost(file.read(1));
}

bool isUnread(const QVariant& value)
{
    return value.userType() == qMetaTypeId<UnreadValue>();
}

QString lastPart(const QString& path)
{
    return path.mid(path.lastIndexOf('/') + 1);
}

QString parentOf(const QString& path)
{
    return path.left(qMax(path.lastIndexOf('/'), 0));
}

} // namespace

SettingsStore& SettingsStore::of(QSettings::Scope scope)
{
    constexpr char name[] = "/corvane/settings.ini";
    // The stores are never destroyed, because settings are written until the process has ended.
    if (scope == QSettings::SystemScope) {
        // All users can read the machine's settings.
        static auto* machine = new SettingsStore(configFolder(scope) + name, 0644);
        return *machine;
    }
    // Tests can switch to test mode when the user's settings have already been read.
    if (QStandardPaths::isTestModeEnabled())
        return named("settings");
    static auto* user = new SettingsStore(configFolder(scope) + name, 0600);
    return *user;
}

SettingsStore& SettingsStore::named(const QString& name)
{
    static std::mutex mutex;
    static auto* stores = new QHash<QString, SettingsStore*>;
    const std::lock_guard lock(mutex);
    SettingsStore*& store = (*stores)[name];
    if (!store)
        store = new SettingsStore(configFolder(QSettings::UserScope) + "/corvane/" + name + ".ini", 0600);
    return *store;
}

// If the path is a link, the file to which it leads is replaced.
SettingsStore::SettingsStore(const QString& filePath, unsigned permissions)
    : m_filePath(QFileInfo::exists(filePath) ? QFileInfo(filePath).canonicalFilePath() : filePath)
    , m_permissions(permissions)
    , m_writes("settings of " + m_filePath)
{}

QString SettingsStore::cleaned(const QString& path)
{
    // Most paths need no cleaning.
    QChar previous = '/';
    const bool isClean = std::all_of(path.begin(), path.end(), [&previous](QChar character) {
        const bool isDoubled = character == '/' && previous == '/';
        previous = character;
        return !isDoubled && character != '\\';
    });
    if (isClean && !path.endsWith('/'))
        return path;
    QString slashes = path;
    return slashes.replace('\\', '/').split('/', Qt::SkipEmptyParts).join('/');
}

void SettingsStore::insert(Groups& groups, const QString& group, const QString& key, const QVariant& value)
{
    Group& target = groups[group.toCaseFolded()];
    if (target.path.isNull())
        target.path = group;
    Entry& entry = target.entries[key.toCaseFolded()];
    if (entry.name.isNull())
        entry.name = key;
    entry.value = value;
}

// Calls visit for the given group and each group under it. visit may erase the group.
template<typename Visit>
void SettingsStore::visitSubtree(const QString& group, Visit visit)
{
    const QString folded = group.toCaseFolded();
    const auto own = m_groups.find(folded);
    if (own != m_groups.end())
        visit(own);
    const QString prefix = folded.isEmpty() ? folded : folded + '/';
    for (auto it = m_groups.lower_bound(prefix); it != m_groups.end() && it->first.startsWith(prefix);) {
        const auto next = std::next(it);
        if (it->first != folded)
            visit(it);
        it = next;
    }
}

void SettingsStore::load(const QByteArray& text)
{
    forget();
    const auto take = [this](const QString& group, const QString& key, const QVariant& value) {
        insert(m_groups, cleaned(group), key, value);
    };
    m_hasProblems = !parseIni(text, m_filePath, "settings", take);
}

void SettingsStore::forget()
{
    m_groups.clear();
    m_answers.clear();
}

// Returns whether the values in memory are current. Needs no system call.
bool SettingsStore::isFresh()
{
    const quint64 writes = m_writes.value();
    const auto now = Clock::now();
    if (writes == m_seenWrites && now < m_nextLook)
        return true;
    m_seenWrites = writes;
    m_nextLook = now + TimeBetweenLooks;
    return false;
}

// Reads the file if it differs from the values in memory. Returns false if the file exists but can't be read.
bool SettingsStore::refresh()
{
    struct stat state;
    const QByteArray name = QFile::encodeName(m_filePath);
    if (::stat(name.constData(), &state) != 0) {
        const bool isMissing = errno == ENOENT;
        if (m_fileTime != -1)
            forget();
        m_fileTime = -1;
        return isMissing;
    }
    const bool isKnown =
        state.st_ino == m_fileNumber && changeTime(state) == m_fileTime && state.st_size == m_fileSize;
    if (isKnown && m_isReadable)
        return true;
    QFile file(m_filePath);
    m_isReadable = file.open(QIODevice::ReadOnly) && ::fstat(file.handle(), &state) == 0;
    const QByteArray text = m_isReadable ? file.readAll() : QByteArray();
    m_isReadable = m_isReadable && file.error() == QFile::NoError;
    if (m_isReadable) {
        load(isLost(text) ? lastFile() : text);
    } else {
        forget();
        // Reading is tried again by each call, but reported once for each version of the file.
        if (!isKnown)
            report(Severity::Error, "settings",
                   QString("%1: can't read: %2").arg(m_filePath, file.errorString()));
    }
    m_fileNumber = state.st_ino;
    m_fileTime = changeTime(state);
    m_fileSize = state.st_size;
    return m_isReadable;
}

void SettingsStore::append(QByteArray& text, const Group& group)
{
    if (group.entries.empty())
        return;
    if (!group.path.isEmpty())
        text += (text.isEmpty() ? "" : "\n") + iniSection(group.path);
    for (const auto& [folded, entry] : group.entries)
        text += iniLine(entry.name, entry.value);
}

// Settings are written too often to wait for the disk each time. Without that, some file systems leave an
// empty file after a power failure. So replaced files are kept from time to time: the last one, which may not
// be on the disk yet, and an earlier one, which has been written to the disk in the meantime.
void SettingsStore::keepLastFile() const
{
    constexpr time_t SecondsBetween = 5 * 60;
    const QByteArray name = QFile::encodeName(m_filePath);
    const QByteArray last = name + LastFile;
    const QByteArray earlier = name + EarlierFile;
    struct stat state;
    if (::stat(last.constData(), &state) == 0) {
        if (std::abs(::time(nullptr) - state.st_ctim.tv_sec) < SecondsBetween)
            return;
        if (!isLostFile(last))
            ::rename(last.constData(), earlier.constData());
    }
    if (isLostFile(name))
        return;
    ::unlink(last.constData());
    std::ignore = ::link(name.constData(), last.constData());
}

QByteArray SettingsStore::lastFile() const
{
    for (const char* const suffix : {LastFile, EarlierFile}) {
        QFile file(m_filePath + suffix);
        const QByteArray text = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
        if (isLost(text))
            continue;
        report(Severity::Warning, "settings", m_filePath + ": is empty; an earlier version is used");
        return text;
    }
    return {};
}

bool SettingsStore::save()
{
    QByteArray text;
    for (const auto& [folded, group] : m_groups)
        append(text, group);
    // An empty file means that its content was lost, so never write one.
    if (text.isEmpty())
        text = "\n";

    const QByteArray name = QFile::encodeName(m_filePath);
    // If the user has edited the file and parts of it couldn't be read, keeps a copy of it.
    if (m_hasProblems) {
        const QString damaged = m_filePath + ".damaged";
        QFile::remove(damaged);
        QFile::copy(m_filePath, damaged);
    }
    const QByteArray temporary = name + ".new";
    const FileDescriptor file(
        ::open(temporary.constData(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, m_permissions));
    if (file < 0 || !leaveToUser(temporary) || !writeAll(file, text)) {
        reportFailure(m_filePath, "write");
        ::unlink(temporary.constData());
        return false;
    }
    // Readers recognise a new version by its modification time, so the time must increase even if the clock
    // hasn't advanced since the last write.
    struct stat state;
    ::fstat(file, &state);
    const qint64 time = qMax(changeTime(state), m_fileTime + 1);
    timespec times[2] = {{0, UTIME_OMIT}, {time / NanosecondsPerSecond, time % NanosecondsPerSecond}};
    ::futimens(file, times);
    ::fstat(file, &state);
    keepLastFile();
    if (::rename(temporary.constData(), name.constData()) != 0) {
        reportFailure(m_filePath, "replace");
        ::unlink(temporary.constData());
        return false;
    }
    m_writes.increase();
    m_fileNumber = state.st_ino;
    m_fileTime = changeTime(state);
    m_fileSize = state.st_size;
    m_hasProblems = false;
    return true;
}

// Reads the current file, applies a change and writes the file. Locks out other threads and processes
// meanwhile.
template<typename Change>
bool SettingsStore::change(Change apply)
{
    std::lock_guard guard(m_mutex);
    const QByteArray lockName = QFile::encodeName(m_filePath + ".lock");
    makeUserFolder(parentOf(m_filePath));
    const FileDescriptor lock(::open(lockName.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600));
    bool isLocked = false;
    if (lock >= 0 && leaveToUser(lockName)) {
        // While others write, the lock isn't held by a program that is stopped.
        quint64 writes;
        do {
            writes = m_writes.value();
            isLocked = lockFile(lock, LongestWait);
        } while (!isLocked && m_writes.value() != writes);
    }
    if (!isLocked) {
        reportFailure(m_filePath, "lock");
        return false;
    }
    // If the file can't be read, it must not be replaced by the few values in memory.
    if (!refresh())
        return false;
    m_answers.clear();
    if (!apply() || save())
        return true;
    // If writing has failed, the values in memory are discarded, too.
    m_fileTime = -2;
    refresh();
    return false;
}

SettingsStore::Answer SettingsStore::find(const QString& path) const
{
    const QString folded = path.toCaseFolded();
    const auto group = m_groups.find(parentOf(folded));
    if (group == m_groups.end())
        return {};
    const auto entry = group->second.entries.find(lastPart(folded));
    if (entry == group->second.entries.end())
        return {};
    const QVariant& value = entry->second.value;
    // The program may have registered the type after the file was read.
    return {true, isUnread(value) ? iniValue(value.value<UnreadValue>().text) : value};
}

bool SettingsStore::read(const QString& path, QVariant& value)
{
    std::lock_guard guard(m_mutex);
    if (!isFresh())
        refresh();
    auto answer = m_answers.constFind(path);
    if (answer == m_answers.constEnd()) {
        const Answer found = find(path);
        if (isUnread(found.value))
            return false;
        if (m_answers.size() >= MostAnswers)
            m_answers.clear();
        answer = m_answers.insert(path, found);
    }
    if (answer->isFound)
        value = answer->value;
    return answer->isFound;
}

bool SettingsStore::write(const QString& path, const QVariant& value)
{
    return write(QHash<QString, QVariant>{{path, value}});
}

bool SettingsStore::write(const QHash<QString, QVariant>& values)
{
    for (auto value = values.begin(); value != values.end(); ++value) {
        if (isStorable(*value))
            continue;
        report(
            Severity::Error, "settings",
            QString("%1: a value of type %2 can't be stored").arg(value.key(), QString(value->typeName())));
        return false;
    }
    {
        std::lock_guard guard(m_mutex);
        const bool isReadable = refresh();
        const auto isThere = [this](const QString& path, const QVariant& value) {
            const Answer present = find(path);
            // QVariant treats "5" and 5 as equal, but the type matters here.
            return present.isFound && present.value.userType() == value.userType() && present.value == value;
        };
        if (isReadable && std::all_of(values.keyValueBegin(), values.keyValueEnd(),
                                      [&](const auto& value) { return isThere(value.first, value.second); }))
            return true;
    }
    return change([&] {
        for (auto value = values.begin(); value != values.end(); ++value)
            insert(m_groups, parentOf(value.key()), lastPart(value.key()), *value);
        return true;
    });
}

bool SettingsStore::remove(const QString& path)
{
    return change([&] {
        bool isChanged = false;
        visitSubtree(path, [&](Groups::iterator group) {
            m_groups.erase(group);
            isChanged = true;
        });
        const auto parent = m_groups.find(parentOf(path).toCaseFolded());
        if (parent != m_groups.end())
            isChanged |= parent->second.entries.erase(lastPart(path).toCaseFolded()) > 0;
        return isChanged;
    });
}

bool SettingsStore::replaceAll(const QHash<QString, QVariant>& values)
{
    return change([&] {
        m_groups.clear();
        for (auto value = values.begin(); value != values.end(); ++value) {
            const QString path = cleaned(value.key());
            insert(m_groups, parentOf(path), lastPart(path), *value);
        }
        return true;
    });
}

QStringList SettingsStore::childKeys(const QString& group)
{
    std::lock_guard guard(m_mutex);
    refresh();
    QStringList keys;
    const auto found = m_groups.find(group.toCaseFolded());
    if (found != m_groups.end()) {
        for (const auto& [folded, entry] : found->second.entries)
            keys << entry.name;
    }
    return keys;
}

QStringList SettingsStore::childGroups(const QString& group)
{
    std::lock_guard guard(m_mutex);
    refresh();
    QStringList names;
    const int start = group.isEmpty() ? 0 : group.size() + 1;
    visitSubtree(group, [&](Groups::iterator child) {
        const QString name = child->second.path.mid(start).section('/', 0, 0);
        if (!name.isEmpty() && !child->second.entries.empty() && !names.contains(name, Qt::CaseInsensitive))
            names << name;
    });
    return names;
}

QByteArray SettingsStore::textOf(const QString& group)
{
    std::lock_guard guard(m_mutex);
    refresh();
    QByteArray text;
    visitSubtree(group, [&text](Groups::iterator child) { append(text, child->second); });
    return text;
}

QStringList SettingsStore::allKeys(const QString& group)
{
    std::lock_guard guard(m_mutex);
    refresh();
    QStringList keys;
    const int start = group.isEmpty() ? 0 : group.size() + 1;
    visitSubtree(group, [&](Groups::iterator child) {
        const QString path = child->second.path.mid(start);
        for (const auto& [folded, entry] : child->second.entries)
            keys << (path.isEmpty() ? entry.name : path + '/' + entry.name);
    });
    return keys;
}

} // namespace platform
