/*
 * Keeps the server's parameters in the settings store "onlineparams". Reading and writing build
 * paths with the same helper, so a parameter is found where replaceAll() has put it. Only reading
 * depends on the product's switch.
 */
#include "platform/krt/onlineparams.h"

#include "platform/SettingsStore.h"
#include "platform/krt/kcmc.h"

namespace krt::onlineparams {

namespace {

platform::SettingsStore& store()
{
    return platform::SettingsStore::named("onlineparams");
}

QString pathOf(const QString& group, const QString& key)
{
    return platform::SettingsStore::cleaned(group + '/' + key);
}

} // namespace

bool getParam_extra(const QString& group, const QString& key, QVariant& value)
{
    // If the switch is off, the store isn't read and `value` stays unchanged.
    return kcmc::support("Onlineparams") && store().read(pathOf(group, key), value);
}

bool onlinePatent(const QString& key, bool& isGranted)
{
    QVariant value;
    if (!getParam_extra("onlinepatent", key, value))
        return false;
    // Only "on" counts, in upper or lower case; "true" or 1 means not granted.
    isGranted = value.toString().compare("on", Qt::CaseInsensitive) == 0;
    return true;
}

bool replaceAll(const QMap<QString, QVariantMap>& groups)
{
    QHash<QString, QVariant> values;
    for (auto group = groups.begin(); group != groups.end(); ++group) {
        for (auto value = group->begin(); value != group->end(); ++value)
            values[pathOf(group.key(), value.key())] = *value;
    }
    return store().replaceAll(values);
}

} // namespace krt::onlineparams
