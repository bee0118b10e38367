#include "platform/krt/kcc.h"

#include "platform/SettingsStore.h"
#include "platform/kbase/xo_apartment.h"
#include "platform/krt/kccservice.h"

#include <algorithm>

namespace krt::kcc {

namespace {

QString escaped(const QString& name)
{
    QString result = name;
    return result.replace('%', "%25").replace('/', "%2F").replace('\\', "%5C");
}

class Store : public platform::Settings
{
public:
    explicit Store(const ReadOptions& options)
        : Settings(QSettings::UserScope, "Halvane", "ConfigCenter")
    {
        beginGroup(options.owner.isEmpty() ? "shared" : "owners/" + escaped(options.owner));
    }
};

// Returns the store for a project of the remote configuration, or null for other owners. These groups are
// large and change often, so each project has a file of its own, which other programs don't read:
// "kzw_60_data" and "kzw_60_ids" are stored in "kzw_60".
platform::SettingsStore* projectStore(const QString& owner)
{
    if (!owner.startsWith("kzw_"))
        return nullptr;
    const QString project = owner.section('_', 0, 1);
    const bool isNumber =
        project.size() > 4 && std::all_of(project.begin() + 4, project.end(),
                                          [](QChar digit) { return digit >= '0' && digit <= '9'; });
    return isNumber ? &platform::SettingsStore::named(project) : nullptr;
}

QString projectPath(const QString& owner, const QString& key)
{
    return platform::SettingsStore::cleaned(owner + '/' + key);
}

// Calls finished later, so that the caller can process the call's own result first.
void tellLater(const Finished& finished, bool ok, const QString& key, const QVariant& value)
{
    if (finished)
        xo_apartment::background_sta()->post([=] { finished(ok, key, value); });
}

} // namespace

QVariant value(const QString& key, const QVariant& defaultValue, const ReadOptions& options)
{
    if (platform::SettingsStore* const store = projectStore(options.owner)) {
        QVariant found;
        return store->read(projectPath(options.owner, key), found) ? found : defaultValue;
    }
    return Store(options).value(key, defaultValue);
}

bool setValue(const QString& key, const QVariant& value, const WriteOptions& options)
{
    platform::SettingsStore* const store = projectStore(options.owner);
    const bool isStored =
        store ? store->write(projectPath(options.owner, key), value) : Store(options).setValue(key, value);
    if (!isStored)
        service()->reportLostValue(key);
    return isStored;
}

bool remove(const QString& key, const WriteOptions& options)
{
    // An empty key would remove everything.
    if (key.isEmpty())
        return false;
    if (platform::SettingsStore* const store = projectStore(options.owner))
        return store->remove(projectPath(options.owner, key));
    return Store(options).remove(key);
}

bool replaceProject(const QString& project, const QMap<QString, QVariantMap>& groups)
{
    platform::SettingsStore* const store = projectStore(project);
    if (!store)
        return false;
    QHash<QString, QVariant> values;
    for (auto group = groups.begin(); group != groups.end(); ++group) {
        for (auto value = group->begin(); value != group->end(); ++value)
            values[group.key() + '/' + value.key()] = *value;
    }
    return store->replaceAll(values);
}

QVariant flushRead(const QString& key, const QVariant& defaultValue, const ReadOptions& options)
{
    return value(key, defaultValue, options);
}

bool flushWrite(const QString& key, const QVariant& value, const WriteOptions& options,
                const Finished& finished)
{
    const bool ok = setValue(key, value, options);
    tellLater(finished, ok, key, value);
    return ok;
}

bool flushRemove(const QString& key, const WriteOptions& options, const Finished& finished)
{
    const bool ok = remove(key, options);
    tellLater(finished, ok, key, QVariant());
    return ok;
}

QString commonPerfix()
{
    return "vekoffice/common/";
}

QString pluginPerfix()
{
    return "vekoffice/plugins/";
}

QString vekCloudPerfix()
{
    return "vekoffice/cloud/";
}

void clearService() {}

KCCBaseSettings::KCCBaseSettings(bool) {}

KCCBaseSettings::~KCCBaseSettings() = default;

QString KCCBaseSettings::keyFor(const QString& key) const
{
    return m_prefix + (m_isEscaping ? escaped(key) : key);
}

void KCCBaseSettings::beginGroup(const QString& group)
{
    m_outerPrefixes << m_prefix;
    if (!group.isEmpty())
        m_prefix += group + '/';
}

void KCCBaseSettings::endGroup()
{
    if (!m_outerPrefixes.isEmpty())
        m_prefix = m_outerPrefixes.takeLast();
}

bool KCCBaseSettings::contains(const QString& key) const
{
    return kcc::value(keyFor(key)).isValid();
}

QVariant KCCBaseSettings::value(const QString& key, const QVariant& defaultValue, bool) const
{
    return kcc::value(keyFor(key), defaultValue);
}

void KCCBaseSettings::setValue(const QString& key, const QVariant& value, bool)
{
    kcc::setValue(keyFor(key), value);
}

void KCCBaseSettings::remove(const QString& key, bool)
{
    kcc::remove(keyFor(key));
}

const QString& KCCBaseSettings::currentGroupPerfix() const
{
    return m_prefix;
}

void KCCBaseSettings::setCurrentGroupPerfix(const QString& prefix)
{
    m_prefix = prefix;
}

void KCCBaseSettings::setEnableRegKeyEscape(bool enable)
{
    m_isEscaping = enable;
}

} // namespace krt::kcc
