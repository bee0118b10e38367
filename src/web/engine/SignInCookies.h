#pragma once

#include <QNetworkCookie>
#include <QObject>
#include <QStringList>

class KCefViewPrivate;

// Tells a service of the suite for a week who is signed in. Only a company's own network may do without
// encryption.
QNetworkCookie signInCookie(const char* name, const QUrl& origin, const QString& sessionId,
                            bool isSecure = true);

// Tells the suite's own web services in a view's page who is signed in, and that nobody is any more.
class SignInCookies : public QObject
{
public:
    explicit SignInCookies(KCefViewPrivate& view);

    // From the next attach() on.
    void setOn(bool on) { m_isOn = on; }
    // For a browser that is being made or has just been.
    void attach();

private:
    void renew();
    void write();

    KCefViewPrivate& m_view;
    bool m_isOn = false;
    QStringList m_origins; // that have been told
};
