/*
 * Enforces a minimum window size for strangers and measures nested values by recursion.
 */
#include "web/bridge/dispatch/PageLimits.h"

#include <QSize>
#include <QUrl>
#include <QVariant>

QSize corvane::limits::windowSize(const QSize& wanted, const QUrl& stranger)
{
    constexpr QSize smallest(160, 80);
    // Each side grows separately: 100x300 becomes 160x300.
    return stranger.isEmpty() ? wanted : wanted.expandedTo(smallest);
}

int corvane::limits::lengthOf(const QVariant& value)
{
    constexpr int EmptyLength = 32;
    // A list has no text itself, so ["ab", "c"] gives 32 + 34 + 33 = 99.
    int length = EmptyLength + value.toString().size();
    for (const QVariant& element : value.toList())
        length += lengthOf(element);
    const QVariantMap members = value.toMap();
    for (auto member = members.begin(); member != members.end(); ++member)
        length += member.key().size() + lengthOf(*member);
    return length;
}
