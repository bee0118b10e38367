/*
 * Keeps switches as "T" or "F" in the user's registry, with a cache in memory. A query that finds
 * nothing in the cache reads the "remote" key, then "user", and falls back to the caller's
 * default. The cache is used only while a notifier watches the "notify" key, into which a write
 * puts a new token. m_mutex guards the cache and m_changes, a counter that shows whether a value
 * read without the lock may be out of date.
 */
#include "services/remoteconfig/switches/SwitchStore.h"

#include "platform/Settings.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/kic.h"
#include "runtime/sharing/KicNotifierManager.h"
#include "services/remoteconfig/switches/SqliteLogger.h"
#include "services/remoteconfig/switches/SwitchCipher.h"

#include <QCoreApplication>
#include <QStringList>

#include <chrono>
#include <mutex>

namespace KIC {

namespace {

const QString Remote = QStringLiteral("remote");
const QString User = QStringLiteral("user");
const QString Notify = QStringLiteral("notify");
// The switch that says whether all others are encrypted. It is itself always encrypted.
const QString EncryptSwitch = QStringLiteral("kic.settingsencrypt");

qint64 milliseconds()
{
    using namespace std::chrono;
    // The steady clock isn't affected by changes of the system time, but its values don't
    // represent a date.
    return duration_cast<std::chrono::milliseconds>(steady_clock::now().time_since_epoch()).count();
}

const QString& switchKeyPath()
{
    static const QString path = isFeatureSupported("PDFCommonSetting")
                                    ? "Software\\Halvane\\PDF\\Common\\kic\\switch"
                                    : "Software\\Halvane\\Divive\\6.0\\Common\\kic\\switch";
    return path;
}

platform::Settings place(const QString& source)
{
    return platform::Settings("HKEY_CURRENT_USER\\" + switchKeyPath() + '\\' + source);
}

QString makeNotifyToken()
{
    // The counter distinguishes tokens that a process makes within the same millisecond, and the
    // process ID those of different processes. An example is "5012345_4120_1".
    static std::atomic<quint32> counter{0};
    return QString("%1_%2_%3").arg(milliseconds()).arg(QCoreApplication::applicationPid()).arg(++counter);
}

QString word(bool value)
{
    return value ? QStringLiteral("true") : QStringLiteral("false");
}

} // namespace

SettingsImpl::SettingsImpl()
    : m_key(krt::kcmc::value("SwitchSettings", "Key").toUtf8())
{
    // Must come before other queries, because it decides whether their names and values are read
    // as encrypted text. If the switch isn't set, encryption is on.
    m_isEncrypting = _querySwitch(EncryptSwitch, true, false);
    if (_querySwitch("kic.settingslog", false, false))
        m_logger = std::make_unique<SqliteLogger>(SqliteLogger::usualPath());
}

SettingsImpl::~SettingsImpl()
{
    // Stopped first, because its callbacks use the other members.
    if (m_notifiers)
        m_notifiers->stop();
}

void SettingsImpl::log(const QStringList& words) const
{
    if (m_logger)
        m_logger->log(words.join(' ') + ' ');
}

bool SettingsImpl::querySwitch(const QString& name, bool defaultValue, bool noCache)
{
    // Checked here although log() does it too, so that the words aren't put together when nothing
    // is logged.
    if (m_logger)
        log({"KIC::SettingsImpl::querySwitch", name, "defalt:", word(defaultValue),
             noCache ? "no cache" : "cache"});
    return _querySwitch(name, defaultValue, noCache);
}

bool SettingsImpl::querySwitchWithType(const QString& name, const QString& type, bool defaultValue,
                                       bool noCache)
{
    log({"KIC::SettingsImpl::querySwitchWithType", name, type, "defalt:", word(defaultValue),
         noCache ? "no cache" : "cache"});
    // Both switches must be on. The default applies to each separately, and `name` isn't read if
    // `type` is off.
    return _querySwitch(type, defaultValue, noCache) && _querySwitch(name, defaultValue, noCache);
}

bool SettingsImpl::_querySwitch(const QString& name, bool defaultValue, bool noCache)
{
    // Without notifications a cached value could become outdated unnoticed, so the registry is
    // then read each time.
    noCache |= !m_isNotified;
    Entry found;
    bool isCached = false;
    int changes = 0;
    if (!noCache) {
        const std::shared_lock lock(m_mutex);
        const auto known = m_cache.constFind(name);
        isCached = known != m_cache.constEnd();
        if (isCached)
            found.state = known->state;
        // Remembered under the same lock as the lookup. The registry is read without the lock, so
        // a change can occur before the result is cached.
        changes = m_changes;
    }
    if (!isCached) {
        found = {_readSwitch(name, Remote), Remote};
        if (found.state == SwitchState::Unset)
            found = {_readSwitch(name, User), User};
        if (!noCache) {
            const std::unique_lock lock(m_mutex);
            // If the counter was 4 at the lookup and is 5 now, the value may be old: it is
            // returned but not cached. An entry that another thread has added meanwhile is kept.
            if (changes == m_changes && !m_cache.contains(name))
                m_cache[name] = {found.state, found.state == SwitchState::Unset ? QString() : found.source};
        }
    }
    // The cache holds Unset rather than the default, so queries with different defaults each get
    // their own.
    const bool result = found.state == SwitchState::Unset ? defaultValue : found.state == SwitchState::On;
    if (m_logger)
        log({"KIC::SettingsImpl::_querySwitch", "(", "switchName:", name, "result:", word(result), ")",
             "src:", found.source, "state:", QString::number(int(found.state)),
             isCached ? "from cache" : ""});
    return result;
}

SwitchState SettingsImpl::_readSwitch(const QString& name, const QString& source) const
{
    const QString text = read(source, name);
    // Anything but exactly "T" or "F" counts as unset, including a missing value and one that
    // can't be decrypted.
    return text == "T" ? SwitchState::On : text == "F" ? SwitchState::Off : SwitchState::Unset;
}

bool SettingsImpl::isEncrypted(const QString& name) const
{
    // If the key has the wrong size, nothing is encrypted, not even the switch for encryption.
    return canEncrypt(m_key) && (m_isEncrypting || name == EncryptSwitch);
}

QString SettingsImpl::read(const QString& source, const QString& name) const
{
    if (!isEncrypted(name))
        return place(source).value(name).toString();
    // The name is encrypted as well, and finding it relies on encryption giving the same text each
    // time. A failed decryption gives an empty string, which chop() leaves empty.
    QString text = decryptText(place(source).value(encryptText(name, m_key)).toString(), m_key);
    text.chop(1); // the random character that entry() has added
    return text;
}

std::pair<QString, QVariant> SettingsImpl::entry(const QString& source, const QString& name,
                                                 const QString& text) const
{
    if (!isEncrypted(name))
        return {source + '/' + name, text};
    // Adds a random character, so that the same value is encrypted differently each time.
    const QChar filler('0' + int(milliseconds() % 78));
    return {source + '/' + encryptText(name, m_key), encryptText(text + filler, m_key)};
}

// Writes all switches at once, so that other programs are notified of one change.
bool SettingsImpl::_setSwitches(const QStringList& names, bool value)
{
    QVariantMap entries;
    const auto add = [&entries](const std::pair<QString, QVariant>& entry) {
        entries[entry.first] = entry.second;
    };
    for (const QString& name : names)
        add(entry(User, name, value ? "T" : "F"));
    add(entry(Notify, "update", makeNotifyToken()));
    // Read before writing, so that a change during the write can be detected afterwards. The lock
    // isn't held while the registry is written.
    int changes = 0;
    {
        const std::shared_lock lock(m_mutex);
        changes = m_changes;
    }
    // If writing fails, the cache and the counter stay as they were.
    if (!platform::Settings("HKEY_CURRENT_USER\\" + switchKeyPath()).setValues(entries))
        return false;
    const std::unique_lock lock(m_mutex);
    // If another program has changed the switches meanwhile, the values aren't cached.
    const bool isLatest = changes == m_changes;
    // Keeps a query that began before the write from caching the value it read. If the counter was
    // 7 before the write and 8 here, the names are removed instead, and the next query reads them
    // again.
    ++m_changes;
    for (const QString& name : names) {
        if (isLatest)
            m_cache[name] = {value ? SwitchState::On : SwitchState::Off, User};
        else
            m_cache.remove(name);
    }
    return true;
}

bool SettingsImpl::setSwitch(const QString& name, bool value)
{
    log({"KIC::SettingsImpl::setSwitch", name, word(value)});
    return _setSwitches({name}, value);
}

bool SettingsImpl::setSwitch(const QString& name, const QString& type, bool value)
{
    log({"KIC::SettingsImpl::setSwitch", name, type, word(value)});
    // Gives both switches the same value, as querySwitchWithType() needs both to be on. Turning
    // one name off therefore also turns off the others queried with this type.
    return _setSwitches({name, type}, value);
}

void SettingsImpl::setChangeNotifyDispatch(std::function<void()> dispatch)
{
    log({"KIC::SettingsImpl::setChangeNotifyDispatch"});
    if (!m_notifiers)
        m_notifiers = std::make_unique<NotifierManager>();
    // The cache is updated first, so that whoever is told by dispatch() already gets the new
    // values.
    const auto changed = [this, dispatch = std::move(dispatch)] {
        _updateCache();
        dispatch();
        return true;
    };
    // The last argument turns the cache off when the notifier calls it. An invalid notifier has
    // the same effect below: queries still work, but read the registry.
    const auto notifier = std::make_shared<BroadcastNotifier>(switchKeyPath() + '\\' + Notify, changed,
                                                              [this](int) { m_isNotified = false; });
    m_isNotified = notifier->isValid();
    if (m_isNotified)
        m_notifiers->addNotifier(notifier);
}

void SettingsImpl::_updateCache()
{
    log({"KIC::SettingsImpl::_updateCache"});
    std::unique_lock lock(m_mutex);
    ++m_changes;
    // Empties the cache under the same lock that raises the counter, so a query already under way
    // can't put an old value back. The names are kept to read them again.
    QStringList names = std::exchange(m_cache, {}).keys();
    // Must be released before the loop, because querySwitch() locks the same mutex, which isn't
    // recursive.
    lock.unlock();
    names.sort();
    // The result isn't needed; the call is made to fill the cache again. The default doesn't
    // matter, as it isn't cached.
    for (const QString& name : qAsConst(names))
        querySwitch(name, false);
}

} // namespace KIC
