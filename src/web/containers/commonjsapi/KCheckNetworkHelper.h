#pragma once

#include "platform/Export.h"

#include <QNetworkReply>
#include <QPointer>
#include <QTimer>
#include <QUrl>

namespace corvane {

// Checks whether a server replies to a page's request. Owned by the page's JavaScript object.
class CORVANE_EXPORT KCheckNetworkHelper : public QObject
{
    Q_OBJECT

public:
    explicit KCheckNetworkHelper(QObject* parent);
    ~KCheckNetworkHelper() override;

    // Waits for the reply, up to `timeout` milliseconds, or without a limit if `timeout` is 0 or less. Takes
    // ownership of `reply`.
    void start(QNetworkReply* reply, const QString& callback, int timeout);

    // Returns the page that requested the check.
    QUrl page() const { return m_page; }
    void setPage(const QUrl& page) { m_page = page; }
    // Sets the requesting page if it isn't one of the suite's own. Such a page learns whether servers of
    // other sites reply, but not whether they have the requested address.
    void setStranger(const QUrl& page) { m_stranger = page; }

Q_SIGNALS:
    // Emitted once, when the server has replied or can't be reached.
    void checkResult(corvane::KCheckNetworkHelper* checker, bool ok, const QString& callback);

private:
    void report(bool ok);

    QTimer m_timer;
    QPointer<QNetworkReply> m_reply;
    QString m_callback;
    QUrl m_page;
    QUrl m_stranger;
};

} // namespace corvane
