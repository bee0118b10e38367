#pragma once

#include <QNetworkCookie>
#include <QObject>
#include <QStringList>

#include <functional>

// Tells a service of the suite for a week who is signed in. Only a company's own network may do without
// encryption.
QNetworkCookie signInCookie(const char* name, const QUrl& origin, const QString& sessionId,
                            bool isSecure = true);

// Tells the suite's own web services in a browser's pages who is signed in, and that nobody is any more.
// Owned by the web view.
class SignInCookies : public QObject
{
public:
    // What it does with the browser; each does nothing as long as there is none.
    struct Browser
    {
        std::function<void(const QString& url, const QNetworkCookie& cookie)> setCookie;
        std::function<void(const QString& url, const QString& name)> deleteCookie;
        std::function<void(const QString& script)>
            runScript; // none where the account has its browser already
    };
    enum Services { TrustedServices, AlsoACompanysOwn };

    SignInCookies(const char* cookieName, Services services, const Browser& browser);
    ~SignInCookies() override;

    // Sets whether the services get the session. The next change of account removes what they have got until
    // now.
    void setOn(bool on) { m_isOn = on; }
    // Sets whether a change of account also removes what the services' pages have stored for the earlier
    // user.
    void setRemovesPageCookies(bool on) { m_removesPageCookies = on; }
    // For a browser that is being made or has just been.
    void attach();

private:
    void changeAccount();
    void renew();
    void write();
    void writeOthers() const;
    QStringList origins() const;

    const char* const m_name;
    const Services m_services;
    const Browser m_browser;
    bool m_isOn = false;
    bool m_removesPageCookies = false;
    QStringList m_origins; // that have been told
    QString m_user;        // whose cookies the pages have
};
