#include "plugins/instance/KPluginDistInfo.h"

#include "platform/PathInside.h"
#include "platform/krt/info.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/instance/Attribute.h"

#include <QDateTime>
#include <QStringList>
#include <QVector>

#include <algorithm>

namespace {

bool isSame(const QStringRef& text, const QString& other)
{
    return text.compare(other, Qt::CaseInsensitive) == 0;
}

// Compares the parts that both versions have, so "1.2" equals any 1.2.
int compareVersion(const QStringRef& first, const QStringRef& second)
{
    const int firstEnd = first.indexOf('.');
    const int secondEnd = second.indexOf('.');
    const int part = first.left(firstEnd).toInt();
    const int other = second.left(secondEnd).toInt();
    if (part != other)
        return part < other ? -1 : 1;
    return firstEnd < 0 || secondEnd < 0 ? 0
                                         : compareVersion(first.mid(firstEnd + 1), second.mid(secondEnd + 1));
}

// Returns whether the installed version matches "12.1" or a range such as "1.0.0.0-", whose ends can be open.
bool isInRange(const QString& installed, const QStringRef& range)
{
    const QStringRef version(&installed);
    const QVector<QStringRef> ends = range.split('-');
    if (ends.size() == 1)
        return compareVersion(ends[0].trimmed(), version) == 0;
    if (ends.size() > 2)
        return true;
    const QStringRef lower = ends[0].trimmed();
    const QStringRef upper = ends[1].trimmed();
    return (lower.isEmpty() || compareVersion(lower, version) <= 0) &&
           (upper.isEmpty() || compareVersion(upper, version) >= 0);
}

bool isOneOf(const QString& list, const QString& text)
{
    return list.split(';').contains(text, Qt::CaseInsensitive);
}

bool matchHost(const QString& hosts, const QString& appName, const QString& version)
{
    static const QStringList suite = {"vek", "vorn", "plix", "pdf"};
    const bool isSuiteApplication = suite.contains(appName, Qt::CaseInsensitive);
    const QVector<QStringRef> entries = hosts.splitRef(';', Qt::SkipEmptyParts);
    return std::any_of(entries.begin(), entries.end(), [&](const QStringRef& entry) {
        const QVector<QStringRef> parts = entry.split(':');
        const QStringRef host = parts[0].trimmed();
        return (isSame(host, appName) || (isSuiteApplication && isSame(host, QStringLiteral("common")))) &&
               (parts.size() == 1 || isInRange(version, parts[1]));
    });
}

bool hasExpired(const QString& expired)
{
    if (expired.isEmpty())
        return false;
    const QDateTime time = QDateTime::fromString(expired, "yyyy-MM-dd hh:mm:ss");
    return time.isValid() && time < QDateTime::currentDateTime();
}

} // namespace

KPluginDistInfo::KPluginDistInfo()
    : distribNumber(krt::product::distribNumber())
    , version(krt::info::version())
    , appName(krt::appName())
{}

bool KPluginDistInfo::isAttributeUsable(const Attribute& attribute, bool ignoreHost) const
{
    return platform::isPlainFileName(attribute.name) && platform::isPlainFileName(attribute.version) &&
           !attribute.type.isEmpty() && !attribute.host.isEmpty() &&
           (ignoreHost || matchHost(attribute.host, appName, version)) && !hasExpired(attribute.expired) &&
           matchDistribNumber(distribNumber, attribute.include_dictnum, attribute.exclude_dictnum) &&
           matchAnyDistribNumber(attribute.auth);
}

bool KPluginDistInfo::isAttributeUsable(const Attribute& attribute, bool ignoreHost,
                                        const KPluginDistInfo* info)
{
    return (info ? *info : KPluginDistInfo()).isAttributeUsable(attribute, ignoreHost);
}

bool KPluginDistInfo::matchAnyDistribNumber(const QString& auth) const
{
    const QStringList editions = auth.split(';');
    return auth.isEmpty() || std::any_of(editions.begin(), editions.end(), [](const QString& edition) {
               const QVariant number = krt::product::value("Editions", edition);
               return number.isValid() && number.toInt() == krt::componentType();
           });
}

bool matchDistribNumber(const QString& distribNumber, const QString& include, const QString& exclude)
{
    if (!distribNumber.isEmpty() && isOneOf(exclude, distribNumber))
        return false;
    return include.isEmpty() || (!distribNumber.isEmpty() && isOneOf(include, distribNumber));
}
