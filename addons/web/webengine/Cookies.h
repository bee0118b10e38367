#pragma once

#include "Export.h"

#include <QNetworkCookie>
#include <QObject>
#include <QUrl>

#include <functional>
#include <map>
#include <vector>

class QWebEngineCookieStore;

namespace webengine {

// A profile's cookies. The engine only tells what changes, so they are kept here as well.
class WEBENGINE_EXPORT Cookies : public QObject
{
public:
    explicit Cookies(QWebEngineCookieStore* store);

    // False when the engine refused it.
    void set(const QUrl& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    // An empty name means all of the address, an empty address all there are. Tells how many there were.
    void remove(const QUrl& url, const QString& name, std::function<void(int)> finished);
    // Those that a request for the address carries.
    void visit(const QUrl& url, std::function<void(const QList<QNetworkCookie>&)> finished);

private:
    void removeNow(const QUrl& url, const QByteArray& name, const std::function<void(int)>& finished);
    // The engine does everything in order and doesn't say when: a cookie that is set last tells it.
    void whenDone(std::function<void()> next);
    void onAdded(const QNetworkCookie& cookie);
    void onRemoved(const QNetworkCookie& cookie);
    QList<QNetworkCookie> find(const QUrl& url) const;

    QWebEngineCookieStore* const m_store;
    QList<QNetworkCookie> m_cookies;
    std::map<QByteArray, std::function<void()>> m_waiting;
    int m_lastMark = 0;
};

} // namespace webengine
