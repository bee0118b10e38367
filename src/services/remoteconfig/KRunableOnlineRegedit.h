#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QRunnable>
#include <QVariant>

class QJsonArray;
class QJsonObject;
namespace platform {
class Settings;
}

struct KOnlineRegeditItem
{
    QString type;
    QVariant value;
    QString action; // "M" sets, "D" deletes
};

// Writes the settings of one pushed message: percent-encoded JSON.
class CORVANE_EXPORT KRunableOnlineRegedit : public QRunnable
{
public:
    explicit KRunableOnlineRegedit(const QString& message);

    void run() override;

private:
    // By key, groups separated by a backslash.
    using Items = QMap<QString, KOnlineRegeditItem>;

    // False when nothing of it is to be written.
    bool _parseMsgRegeditData();
    static bool _isMsgTimeInvalid(const QJsonObject& message);
    static Items _parsePathValue(const QJsonArray& values);
    void _updateLocalRegedit() const;
    static void _updateRegeditValue(platform::Settings& settings, const QString& key, const KOnlineRegeditItem& item);

    const QString m_message;
    QMap<QString, Items> m_items; // by organization and application, separated by a dot
};
