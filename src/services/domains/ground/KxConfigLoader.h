#pragma once

#include "platform/krt/settings.h"
#include "services/domains/ground/KxGroundInfo.h"

#include <QElapsedTimer>
#include <QMap>
#include <QObject>
#include <QPointer>
#include <QSharedPointer>

namespace platform {
class HttpRequest;
struct HttpAnswer;
} // namespace platform

// Downloads the ground configuration, retries at most every four hours until that succeeds, and caches it on
// disk.
class KxConfigLoader : public QObject
{
    Q_OBJECT

public:
    explicit KxConfigLoader(QObject* parent);

    void fetchOnce();
    bool hasEntries() const { return !m_entries.isEmpty(); }
    QSharedPointer<KxGroundInfo> entry(const QString& key) const { return m_entries.value(key); }

private Q_SLOTS:
    void onReply(const platform::HttpAnswer& answer);
    void onAboutAppQuit();

private:
    bool parse(const QByteArray& body);

    QPointer<platform::HttpRequest> m_request;
    bool m_isLoaded = false;
    QMap<QString, QSharedPointer<KxGroundInfo>> m_entries;
    QElapsedTimer m_sinceFetch;
    krt::KCommonSettings m_settings;
};
