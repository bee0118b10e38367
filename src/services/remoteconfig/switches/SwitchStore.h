#pragma once

#include <QHash>
#include <QString>

#include <atomic>
#include <functional>
#include <memory>
#include <shared_mutex>

namespace KIC {

class NotifierManager;
class SqliteLogger;

enum class SwitchState { Off = 0, On = 1, Unset = 2 };

// The switches that all programs of this user share, and a cache of those that this process has read. Values
// from the servers ("remote") have precedence over the user's ("user"). Thread-safe.
class SettingsImpl
{
public:
    SettingsImpl();
    // Waits for a running notification of a change.
    ~SettingsImpl();

    bool querySwitch(const QString& name, bool defaultValue, bool noCache = false);
    // Returns whether the switches of the feature and of its type are both on. Reads them from the file if
    // noCache is true.
    bool querySwitchWithType(const QString& name, const QString& type, bool defaultValue, bool noCache = false);
    bool setSwitch(const QString& name, bool value);
    // Sets the switches of the feature and of its type. Other programs are notified once.
    bool setSwitch(const QString& name, const QString& type, bool value);
    // Sets the function that is called when any program, including this one, has changed a switch. It is
    // called on a separate thread.
    void setChangeNotifyDispatch(std::function<void()> dispatch);

private:
    struct Entry
    {
        SwitchState state = SwitchState::Unset;
        QString source;
    };

    bool _querySwitch(const QString& name, bool defaultValue, bool noCache);
    SwitchState _readSwitch(const QString& name, const QString& source) const;
    bool _setSwitches(const QStringList& names, bool value);
    void _updateCache();
    bool isEncrypted(const QString& name) const;
    QString read(const QString& source, const QString& name) const;
    // Returns a stored value and where it is from.
    std::pair<QString, QVariant> entry(const QString& source, const QString& name, const QString& text) const;
    void log(const QStringList& words) const;

    const QByteArray m_key;
    std::atomic<bool> m_isEncrypting{true};
    std::shared_mutex m_mutex; // guards the members below
    QHash<QString, Entry> m_cache;
    int m_changes = 0; // counts changes; a value from before the last change isn't cached
    std::atomic<bool> m_isNotified{false}; // whether changes are noticed, so that the cache can be used
    std::unique_ptr<SqliteLogger> m_logger;
    std::unique_ptr<NotifierManager> m_notifiers;
};

} // namespace KIC
