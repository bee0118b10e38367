#include "platform/krt/kcc.h"

#include "platform/kbase/xo_apartment.h"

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

// Whoever asked goes on with the answer of the call first.
void tellLater(const Finished& finished, bool ok, const QString& key, const QVariant& value)
{
    if (finished)
        xo_apartment::background_sta()->post([=] { finished(ok, key, value); });
}

} // namespace

QVariant value(const QString& key, const QVariant& defaultValue, const ReadOptions& options)
{
    return Store(options).value(key, defaultValue);
}

bool setValue(const QString& key, const QVariant& value, const WriteOptions& options)
{
    return Store(options).setValue(key, value);
}

bool remove(const QString& key, const WriteOptions& options)
{
    // An empty key would remove everything.
    return !key.isEmpty() && Store(options).remove(key);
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
