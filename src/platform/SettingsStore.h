#pragma once

#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>

#include <map>
#include <mutex>

namespace platform {

// One scope's settings: its file, and what of it is in memory. Shared by all Settings objects of the process.
// Paths are cleaned: parts separated by single slashes.
class SettingsStore
{
public:
    static SettingsStore& of(QSettings::Scope scope);
    static QString cleaned(const QString& path);

    bool read(const QString& path, QVariant& value);
    bool write(const QString& path, const QVariant& value);
    bool remove(const QString& path);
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

    SettingsStore(const QString& filePath, unsigned permissions);

    static void append(QByteArray& text, const Group& group);
    bool refresh();
    void load(const QByteArray& text);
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
    // The file that is in memory: its number and time of change. Writers let the time grow with every write.
    quint64 m_fileNumber = 0;
    qint64 m_fileTime = -1;
    qint64 m_fileSize = -1;
    bool m_isReadable = true;
    bool m_hasProblems = false;
};

} // namespace platform
