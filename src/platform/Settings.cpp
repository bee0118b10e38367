/*
 * Turns keys into full paths in the settings tree and passes them to the SettingsStore of the
 * scope; no values are kept here. An object opens at a fixed root, to which beginGroup() and
 * setArrayIndex() add levels. A change of the levels recomputes the cached path, which pathOf()
 * puts before a key. Reading in user scope falls back to the machine's store, whereas writing and
 * removing touch the object's own scope alone.
 */
#include "platform/Settings.h"

#include "platform/SettingsStore.h"

#include <QStringBuilder>

namespace platform {

namespace {

constexpr char MachineRoot[] = "HKEY_LOCAL_MACHINE";
constexpr char UserRoot[] = "HKEY_CURRENT_USER";
constexpr char ClassesRoot[] = "HKEY_CLASSES_ROOT"; // file types and the programs that open them

// An empty part adds no slash, so joining cleaned parts gives a clean path.
QString joined(const QString& first, const QString& second)
{
    return first.isEmpty() || second.isEmpty() ? first + second : QString(first % '/' % second);
}

// Returns the part of a registry path that is a place in the tree. The root and "Software" only select the
// scope.
QString withoutRegistryRoot(const QString& registryPath)
{
    QString path = SettingsStore::cleaned(registryPath);
    if (path.startsWith(ClassesRoot, Qt::CaseInsensitive))
        path.replace(0, int(qstrlen(ClassesRoot)), QString(UserRoot) + "/Software/Classes");
    // The order matters, because "Software" follows a root: "HKEY_CLASSES_ROOT\.txt" is
    // "HKEY_CURRENT_USER/Software/Classes/.txt" by now and ends as "Classes/.txt".
    for (const QString& root : {QString(UserRoot), QString(MachineRoot), QString("Software")}) {
        if (path.startsWith(root + '/', Qt::CaseInsensitive))
            path.remove(0, root.size() + 1);
    }
    return path;
}

void addMissing(QStringList& names, const QStringList& others)
{
    for (const QString& name : others) {
        // Names that differ only in case mean the same setting; the user's spelling, which is in
        // the list first, wins.
        if (!names.contains(name, Qt::CaseInsensitive))
            names << name;
    }
}

} // namespace

// Cleaning drops the slash that an empty application leaves at the end.
Settings::Settings(Scope scope, const QString& organization, const QString& application)
    : m_scope(scope)
    , m_root(SettingsStore::cleaned(organization + '/' + application))
    , m_path(m_root)
{}

// Paths under HKEY_CLASSES_ROOT get the user scope, too; the machine's entries are still found by
// the fallback when reading.
Settings::Settings(const QString& registryPath)
    : m_scope(registryPath.startsWith(MachineRoot, Qt::CaseInsensitive) ? QSettings::SystemScope
                                                                        : QSettings::UserScope)
    , m_root(withoutRegistryRoot(registryPath))
    , m_path(m_root)
{}

Settings::~Settings() = default;

QString Settings::fileName(Scope scope)
{
    return SettingsStore::of(scope).filePath();
}

void Settings::beginGroup(const QString& name)
{
    // A name with several parts, such as "a/b", is still one level, so one endGroup() leaves it.
    m_levels.append({SettingsStore::cleaned(name)});
    updatePath();
}

void Settings::endGroup()
{
    // The level takes its array index with it. A surplus call changes nothing.
    if (!m_levels.isEmpty())
        m_levels.removeLast();
    updatePath();
}

QString Settings::group() const
{
    QString result;
    for (const Level& level : m_levels) {
        result = joined(result, level.name);
        // Paths count entries from 1: index 0 in the group "Recent" gives "Recent/1". At -1, no
        // entry is selected.
        if (level.arrayIndex >= 0)
            result = joined(result, QString::number(level.arrayIndex + 1));
    }
    return result;
}

void Settings::updatePath()
{
    m_path = joined(m_root, group());
}

QString Settings::pathOf(const QString& key) const
{
    // An empty key gives the current path itself, by which remove() deletes the whole group.
    return joined(m_path, SettingsStore::cleaned(key));
}

QVariant Settings::value(const QString& key, const QVariant& defaultValue) const
{
    QVariant result;
    const QString path = pathOf(key);
    if (SettingsStore::of(m_scope).read(path, result))
        return result;
    if (m_scope == QSettings::UserScope && SettingsStore::of(QSettings::SystemScope).read(path, result))
        return result;
    return defaultValue;
}

bool Settings::contains(const QString& key) const
{
    QVariant ignored;
    const QString path = pathOf(key);
    return SettingsStore::of(m_scope).read(path, ignored) ||
           (m_scope == QSettings::UserScope && SettingsStore::of(QSettings::SystemScope).read(path, ignored));
}

bool Settings::setValue(const QString& key, const QVariant& value)
{
    return SettingsStore::of(m_scope).write(pathOf(key), value);
}

bool Settings::setValues(const QVariantMap& values)
{
    // Collects everything for a single write(), so the file is locked and replaced once at most.
    QHash<QString, QVariant> byPath;
    for (auto value = values.begin(); value != values.end(); ++value)
        byPath[pathOf(value.key())] = *value;
    return SettingsStore::of(m_scope).write(byPath);
}

bool Settings::remove(const QString& key)
{
    // Afterwards, value() may return the machine's value for the same key.
    return SettingsStore::of(m_scope).remove(pathOf(key));
}

QStringList Settings::childKeys() const
{
    QStringList names = SettingsStore::of(m_scope).childKeys(path());
    if (m_scope == QSettings::UserScope)
        addMissing(names, SettingsStore::of(QSettings::SystemScope).childKeys(path()));
    return names;
}

QStringList Settings::childGroups() const
{
    QStringList names = SettingsStore::of(m_scope).childGroups(path());
    if (m_scope == QSettings::UserScope)
        addMissing(names, SettingsStore::of(QSettings::SystemScope).childGroups(path()));
    return names;
}

QStringList Settings::allKeys() const
{
    QStringList names = SettingsStore::of(m_scope).allKeys(path());
    if (m_scope == QSettings::UserScope)
        addMissing(names, SettingsStore::of(QSettings::SystemScope).allKeys(path()));
    return names;
}

void Settings::setArrayIndex(int index)
{
    // Outside any group, an unnamed level holds the index: at the root "Halvane/notes", index 2
    // gives "Halvane/notes/3". It stays until endGroup().
    if (m_levels.isEmpty())
        m_levels.append({QString()});
    m_levels.last().arrayIndex = index;
    updatePath();
}

} // namespace platform
