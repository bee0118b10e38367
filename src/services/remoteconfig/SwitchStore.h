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

// The switches that all programs of this user share, and what of them this process has asked for. What the maker has pushed
// ("remote") goes before what was chosen here ("user"). From any thread.
class SettingsImpl
{
public:
    SettingsImpl();
    // A change that is being told has been told afterwards.
    ~SettingsImpl();

    bool querySwitch(const QString& name, bool defaultValue, bool noCache = false);
    // Whether both are on.
    bool querySwitchWithType(const QString& name, const QString& type, bool defaultValue, bool noCache = false);
    bool setSwitch(const QString& name, bool value);
    // Sets both; others hear of one change.
    bool setSwitch(const QString& name, const QString& type, bool value);
    // Called on a thread of its own when any program has changed one, this one too.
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
    // As it is stored: where it counts from, and the value.
    std::pair<QString, QVariant> entry(const QString& source, const QString& name, const QString& text) const;
    void log(const QStringList& words) const;

    const QByteArray m_key;
    std::atomic<bool> m_isEncrypting{true};
    std::shared_mutex m_mutex; // guards both
    QHash<QString, Entry> m_cache;
    int m_changes = 0; // a value that was read before one of them isn't kept
    std::unique_ptr<SqliteLogger> m_logger;
    std::unique_ptr<NotifierManager> m_notifiers;
};

} // namespace KIC
