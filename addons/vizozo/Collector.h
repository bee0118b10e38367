#pragma once

#include "EventFolder.h"

#include <QHash>
#include <QJsonArray>
#include <QJsonObject>
#include <QLockFile>
#include <QMap>
#include <QObject>
#include <QTimer>

#include <functional>
#include <memory>
#include <mutex>

namespace platform {
class HttpRequest;
struct HttpAnswer;
} // namespace platform

using Values = QMap<QString, QString>;

// Collects usage events from all threads. Its own thread stores and sends them. Created by the first call
// that starts the collection.
class Collector : public QObject
{
    Q_OBJECT
public:
    Collector(const QString& cachePath, const Values& identity, const Values& headers);
    ~Collector() override;

    // Adds an event. Thread-safe and fast.
    void add(const QString& name, QJsonObject event);
    void setIdentity(const QString& name, const QString& value);
    void addHeaders(const Values& headers);
    void setCollectorUrl(const QString& url);
    void setParametersUrl(const QString& url);
    bool hasTestTag(const QString& tag) const;
    QString parameter(const QString& name) const;
    void fetchParameters(std::function<void(bool isFetched)> finished);

    // Called on the object's thread before the thread ends. Stops sending and stores the remaining events.
    void finish();

private:
    void change(Values& values, const Values& changes);
    void closeReport();
    void writeDown();
    void sendNext();
    void onSent(const platform::HttpAnswer& answer, const QString& path);
    void tryAgainLater();
    void startFetch();
    void readParameters(const QByteArray& text);
    QString parametersFile() const;

    const QString m_cachePath;
    EventFolder m_folder;

    mutable std::mutex m_mutex; // guards all members below
    QJsonArray m_events;
    QList<QJsonObject> m_closedReports; // waiting to be stored
    Values m_identity;
    Values m_headers;
    QString m_collectorUrl;
    QString m_parametersUrl;
    QJsonObject m_parameters;
    QList<std::function<void(bool)>> m_waitingForParameters;
    bool m_isWriteComing = false;

    // Used only on the object's own thread.
    platform::HttpRequest* m_sending = nullptr;
    QTimer* m_retry = nullptr;
    std::unique_ptr<QLockFile> m_sendLock;
};
