#pragma once

#include <QNetworkCookie>
#include <QPointer>

#include <functional>
#include <list>

// Stores the session's cookie in web views: sets it for the suite's servers when a user signs in, and deletes
// it when the user signs out. GUI thread only.
class BrowserCookies
{
public:
    using SetCookie = std::function<void(const QString& url, const QNetworkCookie& cookie)>;
    using DeleteCookie = std::function<void(const QString& url, const QString& name)>;

    // Adds a web view until it is deleted. If it is already added, replaces its functions.
    bool attach(QObject* browser, SetCookie setCookie, DeleteCookie deleteCookie);
    void update();

private:
    struct Browser
    {
        QPointer<QObject> object;
        SetCookie setCookie;
        DeleteCookie deleteCookie;
        QStringList urls; // addresses for which the cookie is set
    };
    static void removeSession(Browser& browser);
    static void setSession(Browser& browser);

    std::list<Browser> m_browsers;
};
