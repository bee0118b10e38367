#pragma once

#include <QObject>

class KCefViewPrivate;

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
};
