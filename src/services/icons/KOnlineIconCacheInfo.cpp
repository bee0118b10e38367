/*
 * Stores a map for each cache key in the configuration centre, and derives from a response's
 * headers how long a cached file can be used unasked. Cache-Control takes precedence over Expires,
 * and half an hour applies if neither gives a time.
 */
#include "services/icons/KOnlineIconCacheInfo.h"

#include "platform/krt/kcc.h"

#include <QDateTime>
#include <QLocale>
#include <QRegularExpression>

namespace {

constexpr int UsualAge = 30 * 60; // in seconds

QString placeOf(const QString& key)
{
    return krt::kcc::commonPerfix() + "online_icon/icon_info_cache/" + key;
}

// Returns an invalid time if the header is missing or can't be read.
QDateTime headerTime(const NetworkHeaders& headers, const QString& name)
{
    QDateTime time =
        QLocale::c().toDateTime(headers.value(name).toString(), "ddd, dd MMM yyyy hh:mm:ss 'GMT'");
    // The quoted 'GMT' is only matched as text, so the parsed time counts as local until here.
    // Without this, it would be off by the computer's UTC offset.
    time.setTimeSpec(Qt::UTC);
    return time;
}

QDateTime maxAgeExpiry(const NetworkHeaders& headers)
{
    // The greedy ".*" finds the last entry: "max-age=60, max-age=600" gives 600.
    static const QRegularExpression lastAge(".*max-age=(\\d+)");
    const QRegularExpressionMatch age = lastAge.match(headers.value("Cache-Control").toString());
    const QDateTime time = headerTime(headers, "Date");
    return (time.isValid() ? time : QDateTime::currentDateTimeUtc())
        .addSecs(age.hasMatch() ? age.captured(1).toLongLong() : UsualAge);
}

} // namespace

KOnlineIconCacheInfo loadCacheInfo(const QString& key)
{
    return key.isEmpty() ? KOnlineIconCacheInfo() : krt::kcc::value(placeOf(key)).toMap();
}

bool saveCacheInfo(const QString& key, const KOnlineIconCacheInfo& info)
{
    return !key.isEmpty() && krt::kcc::setValue(placeOf(key), info);
}

quint32 cacheExpireTime(const NetworkHeaders& headers)
{
    QDateTime time = headerTime(headers, "Expires");
    if (headers.contains("Cache-Control")) {
        const QString control = headers.value("Cache-Control").toString();
        // "public" alone gives 0 too, even if there is an Expires header.
        if (control.contains("no-store") || control.contains("no-cache") || !control.contains("max-age"))
            return 0;
        time = maxAgeExpiry(headers);
    } else if (!time.isValid()) {
        time = QDateTime::currentDateTimeUtc().addSecs(UsualAge);
    }
    // Times before 1970 become 0, and those beyond the 32-bit signed range its maximum.
    return quint32(qBound<qint64>(0, time.toSecsSinceEpoch(), std::numeric_limits<qint32>::max()));
}
