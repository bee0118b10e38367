#include "services/remoteconfig/KRunableOnlineRegedit.h"

#include "platform/Settings.h"
#include "runtime/KxLoggerLite.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegExp>

namespace {

// Converts a key. Dots separate groups. A dot within a name is sent as two bytes that are invalid in UTF-8.
QString toSettingsKey(QString key)
{
    const QString dot(2, QChar::ReplacementCharacter);
    return key.replace('.', '\\').replace(dot, ".");
}

QVariant converted(const KOnlineRegeditItem& item, const QVariant& value)
{
    if (item.type == "bool")
        return value.toBool();
    if (item.type == "number")
        return value.toInt();
    return item.type == "string" ? value.toString() : QVariant();
}

} // namespace

KRunableOnlineRegedit::KRunableOnlineRegedit(const QString& message)
    : m_message(message)
{}

void KRunableOnlineRegedit::run()
{
    if (_parseMsgRegeditData())
        _updateLocalRegedit();
}

bool KRunableOnlineRegedit::_parseMsgRegeditData()
{
    if (m_message.isEmpty())
        return false;
    const QString json = QString::fromUtf8(QByteArray::fromPercentEncoding(m_message.toUtf8()));
    KxLoggerLite::writeWarning("KRunableOnlineRegedit", "_parseMsgRegeditData:" + json);
    const QJsonObject message = QJsonDocument::fromJson(json.toUtf8()).object();
    const QJsonArray groups = message["msg_regedits"].toArray();
    if (_isMsgTimeInvalid(message) || groups.isEmpty())
        return false;
    for (const QJsonValue& group : groups) {
        const Items items = _parsePathValue(group["path_value"].toArray());
        const QString path = group["path"].toString();
        if (!path.isEmpty() && !items.isEmpty())
            m_items[path] = items;
    }
    return true;
}

bool KRunableOnlineRegedit::_isMsgTimeInvalid(const QJsonObject& message)
{
    const QStringList times = message["msg_time"].toString().split(',');
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    return times.size() != 2 || now < times[0].toLongLong() || now > times[1].toLongLong();
}

KRunableOnlineRegedit::Items KRunableOnlineRegedit::_parsePathValue(const QJsonArray& values)
{
    Items items;
    for (const QJsonValue& element : values) {
        const QString key = toSettingsKey(element["key"].toString());
        const KOnlineRegeditItem item = {element["type"].toString(), element["value"].toVariant(),
                                         element["action"].toString()};
        // A key that consists of separators only would mean the whole group.
        const bool isNamed = !QString(key).remove('\\').remove('/').isEmpty();
        const bool isIncomplete = item.action == "M" && (item.value.isNull() || item.type.isEmpty());
        if (!isNamed || item.action.isEmpty() || isIncomplete)
            continue;
        const QString pattern = element["regular"].toString();
        if (pattern.isEmpty() || QRegExp(pattern).exactMatch(item.value.toString()))
            items[key] = item;
    }
    return items;
}

void KRunableOnlineRegedit::_updateLocalRegedit() const
{
    for (auto group = m_items.begin(); group != m_items.end(); ++group) {
        const QString path = group.key();
        const int dot = path.indexOf('.');
        const bool isSplit = dot > 0 && dot < path.size() - 1;
        platform::Settings settings(QSettings::UserScope, isSplit ? path.left(dot) : path,
                                    isSplit ? path.mid(dot + 1) : QString());
        for (auto item = group->begin(); item != group->end(); ++item) {
            _updateRegeditValue(settings, item.key(), *item);
            KxLoggerLite::writeWarning("KRunableOnlineRegedit",
                                       QString("_updateLocalRegedit===path:%1,key:%2").arg(path, item.key()));
        }
    }
}

void KRunableOnlineRegedit::_updateRegeditValue(platform::Settings& settings, const QString& key,
                                                const KOnlineRegeditItem& item)
{
    if (item.action == "D") {
        settings.remove(key);
        return;
    }
    const QVariant value = converted(item, item.value);
    if (item.action != "M" || !value.isValid())
        return;
    const QVariant present = settings.value(key);
    if (!present.isValid() || converted(item, present) != value)
        settings.setValue(key, value);
}
