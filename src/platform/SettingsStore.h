#pragma once

#include "platform/SharedCounter.h"

#include <QHash>
#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>

#include <chrono>
#include <map>
#include <mutex>

namespace platform {

// One scope's settings: its file, and what of it is in memory. Shared by all Settings objects of the process.
// Paths are cleaned: parts separated by single slashes.
class SettingsStore
{
public:
    static SettingsStore& of(QSettings::Scope scope);
    // A file of its own beside the user's settings, for much that few programs read.
    static SettingsStore& named(const QString& name);
    static QString cleaned(const QString& path);

    bool read(const QString& path, QVariant& value);
    bool write(const QString& path, const QVariant& value);
    // By path, all or none.
    bool write(const QHash<QString, QVariant>& values);
    bool remove(const QString& path);
    // Puts these values, by path, in the place of all that there are.
    bool replaceAll(const QHash<QString, QVariant>& values);
    QStringList childKeys(const QString& group);
    QStringList childGroups(const QString& group);
    QStringList allKeys(const QString& group);
    // A group and everything below it as text, to be compared.
    QByteArray textOf(const QString& group);

    const QString& filePath() const { return m_filePath; }

private:
    struct Entry
    {
        QString name;
        QVariant value;
    };
    struct Group
    {
        QString path;
        std::map<QString, Entry> entries;
    };
    // Keys of both maps are case-folded; the names as they were first written stand beside them.
    using Groups = std::map<QString, Group>;

    struct Answer
    {
        bool isFound = false;
        QVariant value;
    };
    using Clock = std::chrono::steady_clock;

    SettingsStore(const QString& filePath, unsigned permissions);

    static void append(QByteArray& text, const Group& group);
    bool isFresh();
    bool refresh();
    void forget();
    Answer find(const QString& path) const;
    void load(const QByteArray& text);
    void keepLastFile() const;
    QByteArray lastFile() const;
    bool save();
    template<typename Change>
    bool change(Change apply);
    static void insert(Groups& groups, const QString& group, const QString& key, const QVariant& value);
    template<typename Visit>
    void visitSubtree(const QString& group, Visit visit);

    std::mutex m_mutex;
    const QString m_filePath;
    const unsigned m_permissions;
    Groups m_groups;
    // What was asked for since the groups last changed, by the path as it was given.
    QHash<QString, Answer> m_answers;

    // Every writer of the suite counts its writes here. Others, such as a person with an editor, don't: the
    // file itself is looked at from time to time.
    SharedCounter m_writes;
    quint64 m_seenWrites = 0;
    Clock::time_point m_nextLook;
    // The file that is in memory: its number and time of change. Writers let the time grow with every write.
    quint64 m_fileNumber = 0;
    qint64 m_fileTime = -1;
    qint64 m_fileSize = -1;
    bool m_isReadable = true;
    bool m_hasProblems = false;
};

} // namespace platform
