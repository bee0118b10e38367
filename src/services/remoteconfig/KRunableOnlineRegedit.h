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
    QString action; // "M" to set, "D" to delete
};

// Writes the settings in one message from the servers, which is percent-encoded JSON.
class CORVANE_EXPORT KRunableOnlineRegedit : public QRunnable
{
public:
    explicit KRunableOnlineRegedit(const QString& message);

    void run() override;

private:
    // Settings, keyed by name. Groups are separated by a backslash.
    using Items = QMap<QString, KOnlineRegeditItem>;

    // Returns false if there is nothing to write.
    bool _parseMsgRegeditData();
    static bool _isMsgTimeInvalid(const QJsonObject& message);
    static Items _parsePathValue(const QJsonArray& values);
    void _updateLocalRegedit() const;
    static void _updateRegeditValue(platform::Settings& settings, const QString& key, const KOnlineRegeditItem& item);

    const QString m_message;
    QMap<QString, Items> m_items; // keyed by organization and application, separated by a dot
};
