/*
 * Answers questions about the product's configuration by converting what product::value() returns.
 * Switches are looked up in their sections directly, while the typed getters share a helper that
 * puts "Value/" before the group.
 */
#include "platform/krt/kcmc.h"

#include "platform/krt/product.h"

namespace krt::kcmc {

namespace {

QVariant configured(const QString& group, const QString& key, bool* found)
{
    const QVariant result = product::value("Value/" + group, key);
    // A missing value converts to an empty string, false or 0, so only `found` tells it from a
    // value that is really so.
    if (found)
        *found = result.isValid();
    return result;
}

} // namespace

bool support(const QString& name)
{
    return product::value("Support", name).toBool();
}

bool enable(const QString& name)
{
    return product::value("Enable", name).toBool();
}

bool filter(const QString& name)
{
    return product::value("Filter", name).toBool();
}

QString value(const QString& group, const QString& key, bool* found)
{
    return configured(group, key, found).toString();
}

bool boolValue(const QString& group, const QString& key, bool* found)
{
    return configured(group, key, found).toBool();
}

int intValue(const QString& group, const QString& key, bool* found)
{
    return configured(group, key, found).toInt();
}

} // namespace krt::kcmc
