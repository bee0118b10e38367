#pragma once

#include "platform/Export.h"

#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>
#include <QVector>

namespace platform {

// Gives access to the settings that all programs of the suite share: one tree for the machine and one for the
// user. Use it like QSettings, with these differences: names of groups and keys ignore case; when setValue()
// returns, the value is in the file; and reading always returns what other programs of the suite have
// written. If a user edits the file, the change is visible a millisecond later. Owned by the caller. Use each
// object from one thread at a time.
class CORVANE_EXPORT Settings
{
public:
    using Scope = QSettings::Scope;

    // Opens the settings of a program, which passes its name as `application`: Settings(QSettings::UserScope,
    // "Halvane", "notes").
    Settings(Scope scope, const QString& organization, const QString& application = QString());
    // Opens the settings at a registry path, such as "HKEY_CURRENT_USER\Software\Halvane\Divive\6.0\Common".
    explicit Settings(const QString& registryPath);
    virtual ~Settings();

    Settings(const Settings&) = delete;
    Settings& operator=(const Settings&) = delete;

    void beginGroup(const QString& name);
    void endGroup();
    // Returns the current group, relative to the place at which the object was opened.
    QString group() const;

    // Returns the user's value. If there is none, returns the machine's value or defaultValue.
    QVariant value(const QString& key, const QVariant& defaultValue = QVariant()) const;
    bool contains(const QString& key) const;
    // Stores a value. If that fails, returns false and passes the reason to platform::report.
    bool setValue(const QString& key, const QVariant& value);
    // Stores all values or, if that fails, none, and returns false. Watchers are notified of one change.
    bool setValues(const QVariantMap& values);
    // Removes the key and everything under it. If `key` is empty, removes the whole current group.
    bool remove(const QString& key);

    QStringList childKeys() const;
    QStringList childGroups() const;
    // Returns all keys under the current group, with their paths.
    QStringList allKeys() const;

    // Selects the numbered entry of the current group to which keys belong from now on. The first is 0.
    void setArrayIndex(int index);
    void sync() {}

    // Returns the path of the file with the scope's settings.
    static QString fileName(Scope scope);

    Scope scope() const { return m_scope; }
    // Returns the object's current place in the tree, for example "Halvane/Divive/6.0/Common".
    QString path() const { return m_path; }

private:
    struct Level
    {
        QString name;
        int arrayIndex = -1;
    };

    QString pathOf(const QString& key) const;
    void updatePath();

    Scope m_scope;
    QString m_root;
    QVector<Level> m_levels;
    QString m_path;
};

} // namespace platform
