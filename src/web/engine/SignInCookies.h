#pragma once

#include <QDateTime>
#include <QNetworkCookie>
#include <QObject>
#include <QStringList>
#include <QTimer>

#include <functional>

// Returns a cookie that gives the session to one of the suite's services for a week. isSecure may be false
// only for a service that a company runs in its own network.
QNetworkCookie signInCookie(const char* name, const QUrl& origin, const QString& sessionId,
                            bool isSecure = true);

// Keeps the session cookies of a browser up to date, so that the suite's own web services know who is signed
// in. Owned by the web view.
class SignInCookies : public QObject
{
public:
    // Functions of the browser. They have no effect while there is none.
    struct Browser
    {
        std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie;
        std::function<void(const QString& url, const QString& name)> deleteCookie;
        std::function<void(const QString& script)>
            runScript; // empty if the account already sets this browser's cookies
    };
    enum Services { TrustedServices, AlsoACompanysOwn };

    SignInCookies(const char* cookieName, Services services, const Browser& browser);
    ~SignInCookies() override;

    // Sets whether the services get the session. If `on` is false, sessions that they already have are
    // removed when the account next changes.
    void setOn(bool on) { m_isOn = on; }
    // Sets whether a change of account also removes the cookies that the services' pages have stored for the
    // previous user.
    void setRemovesPageCookies(bool on) { m_removesPageCookies = on; }
    // Sets the cookies and follows changes of the account. Call when the browser is being created and again
    // when it has arrived.
    void attach();

private:
    void changeAccount();
    void renew();
    void write();
    void followClock();
    void writeOthers() const;
    QStringList origins() const;

    const char* const m_name;
    const Services m_services;
    const Browser m_browser;
    bool m_isOn = false;
    bool m_removesPageCookies = false;
    QStringList m_origins; // services that have the session
    QString m_user;        // ID of the user whose cookies are stored
    QDateTime m_written;   // the time from which the cookies' life counts
    QTimer m_clock;        // runs after the first attach()
};
