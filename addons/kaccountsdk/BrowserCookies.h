#pragma once

#include <QNetworkCookie>
#include <QPointer>

#include <functional>
#include <list>

// Keeps the session's cookie in web views: set for the suite's own servers when somebody signs in, and taken
// away again. On the GUI thread.
class BrowserCookies
{
public:
    using SetCookie = std::function<void(const QString& url, const QNetworkCookie& cookie)>;
    using DeleteCookie = std::function<void(const QString& url, const QString& name)>;

    // For as long as the browser lives. One that comes again replaces its functions.
    bool attach(QObject* browser, SetCookie setCookie, DeleteCookie deleteCookie);
    void update();
    // Where web views have it.
    static QStringList serverAddresses();

private:
    struct Browser
    {
        QPointer<QObject> object;
        SetCookie setCookie;
        DeleteCookie deleteCookie;
        QStringList urls; // that have the cookie
    };
    static void removeSession(Browser& browser);
    static void setSession(Browser& browser);

    std::list<Browser> m_browsers;
};
