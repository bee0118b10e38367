#pragma once

#include "platform/Export.h"

#include <QNetworkReply>
#include <QPointer>
#include <QTimer>
#include <QUrl>

namespace corvane {

// Finds out for a page whether a server answers. It belongs to the page's JavaScript object.
class CORVANE_EXPORT KCheckNetworkHelper : public QObject
{
    Q_OBJECT

public:
    explicit KCheckNetworkHelper(QObject* parent);
    ~KCheckNetworkHelper() override;

    // Takes the reply over. A time of 0 or less has no end.
    void start(QNetworkReply* reply, const QString& callback, int timeout);

    // The page that asked.
    QUrl page() const { return m_page; }
    void setPage(const QUrl& page) { m_page = page; }

Q_SIGNALS:
    // Once.
    void checkResult(corvane::KCheckNetworkHelper* checker, bool ok, const QString& callback);

private:
    void report(bool ok);

    QTimer m_timer;
    QPointer<QNetworkReply> m_reply;
    QString m_callback;
    QUrl m_page;
};

} // namespace corvane
