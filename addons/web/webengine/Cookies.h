#pragma once

#include "Export.h"

#include <QMap>
#include <QNetworkCookie>
#include <QObject>
#include <QUrl>

#include <functional>
#include <map>
#include <vector>

class QWebEngineCookieStore;

namespace webengine {

// The cookies of a profile. Keeps a copy, because the engine only reports changes.
class WEBENGINE_EXPORT Cookies : public QObject
{
public:
    explicit Cookies(QWebEngineCookieStore* store);

    // Sets a cookie. Calls `finished` with whether the engine has accepted it.
    void set(const QUrl& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    // Deletes cookies. An empty name means all cookies of the address's host, whatever their path; an empty
    // address means all cookies. Calls `finished` with their number.
    void remove(const QUrl& url, const QString& name, std::function<void(int)> finished);
    // Calls `finished` with the cookies that a request to the address would send.
    void visit(const QUrl& url, std::function<void(const QList<QNetworkCookie>&)> finished);

private:
    void removeNow(const QUrl& url, const QByteArray& name, const std::function<void(int)>& finished);
    // Calls `next` when all earlier changes have been made. The engine makes changes in order but doesn't
    // report their end, so this sets another cookie and waits for it.
    void whenDone(std::function<void()> next);
    void onAdded(const QNetworkCookie& cookie);
    void onRemoved(const QNetworkCookie& cookie);
    void deleteNow(const QUrl& url, const QNetworkCookie& cookie);
    // Returns the cookies for `url`. If hasAnyPath is true, also returns those for other paths of its host.
    QList<QNetworkCookie> find(const QUrl& url, bool hasAnyPath = false) const;

    QWebEngineCookieStore* const m_store;
    QMap<QByteArray, QNetworkCookie> m_cookies; // keyed by domain, path and name
    // The last mark before this class set a cookie, keyed by the address's host and the cookie's name.
    QMap<QPair<QString, QByteArray>, int> m_setAfter;
    std::map<QByteArray, std::function<void()>> m_waiting;
    int m_lastMark = 0;
};

} // namespace webengine
