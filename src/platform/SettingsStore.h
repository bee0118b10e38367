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

// Stores the settings of one scope in a file and in memory. All Settings objects of the process share it.
// Paths must be cleaned: their parts are separated by single slashes.
class SettingsStore
{
public:
    static SettingsStore& of(QSettings::Scope scope);
    // Returns a store with a separate file beside the user's settings, for many values that few programs
    // read.
    static SettingsStore& named(const QString& name);
    static QString cleaned(const QString& path);

    bool read(const QString& path, QVariant& value);
    bool write(const QString& path, const QVariant& value);
    // Stores the values, keyed by path. Stores all of them or none.
    bool write(const QHash<QString, QVariant>& values);
    bool remove(const QString& path);
    // Replaces all values of the store with `values`, which is keyed by path.
    bool replaceAll(const QHash<QString, QVariant>& values);
    QStringList childKeys(const QString& group);
    QStringList childGroups(const QString& group);
    QStringList allKeys(const QString& group);
    // Returns a group and everything under it as text, for comparisons.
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
    // The keys of both maps are in lower case. The original names are stored in the entries.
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
    // Earlier results, keyed by the path as it was passed. Cleared when the groups change.
    QHash<QString, Answer> m_answers;

    // Counts the writes of all programs of the suite. Other writers, such as a text editor, don't change it,
    // so the file itself is checked from time to time.
    SharedCounter m_writes;
    quint64 m_seenWrites = 0;
    Clock::time_point m_nextLook;
    // The inode and modification time of the file whose content is in memory. Writers increase the time with
    // every write.
    quint64 m_fileNumber = 0;
    qint64 m_fileTime = -1;
    qint64 m_fileSize = -1;
    bool m_isReadable = true;
    bool m_hasProblems = false;
};

} // namespace platform
