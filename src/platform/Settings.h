#pragma once

#include "platform/Export.h"

#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>
#include <QVector>

namespace platform {

// A view into the one tree of settings that all programs of the suite share, one for the machine and one for
// the user. It is used like QSettings, with these differences: names of groups and keys ignore case, a write
// is in the file when setValue returns, and every read sees what other programs of the suite have written; a
// file that was edited by hand is seen a millisecond later. Owned by who uses it; each object belongs to one
// thread at a time.
class CORVANE_EXPORT Settings
{
public:
    using Scope = QSettings::Scope;

    // A program passes its name as the application: Settings(QSettings::UserScope, "Halvane", "notes").
    Settings(Scope scope, const QString& organization, const QString& application = QString());
    // The same tree by a registry path: "HKEY_CURRENT_USER\Software\Halvane\Divive\6.0\Common".
    explicit Settings(const QString& registryPath);
    virtual ~Settings();

    Settings(const Settings&) = delete;
    Settings& operator=(const Settings&) = delete;

    void beginGroup(const QString& name);
    void endGroup();
    // The group inside the object's own place in the tree.
    QString group() const;

    // A value that the user's settings don't have is looked up in the machine's.
    QVariant value(const QString& key, const QVariant& defaultValue = QVariant()) const;
    bool contains(const QString& key) const;
    // False when the value can't be stored; the reason goes to platform::report.
    bool setValue(const QString& key, const QVariant& value);
    // All of them or none, and whoever watches hears of one change.
    bool setValues(const QVariantMap& values);
    // Removes the key and everything under it; an empty name removes the whole current group.
    bool remove(const QString& key);

    QStringList childKeys() const;
    QStringList childGroups() const;
    // Every key under the current group, with the path that leads to it.
    QStringList allKeys() const;

    // The numbered entry of the current group that keys belong to from now on, counted from 0.
    void setArrayIndex(int index);
    void sync() {}

    // The file that holds a scope's tree.
    static QString fileName(Scope scope);

    Scope scope() const { return m_scope; }
    // The object's current place in the tree: "Halvane/Divive/6.0/Common".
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
