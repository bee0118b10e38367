#pragma once

#include "web/engine/SignInCookies.h"

class KxWebViewContainer;

// The cookies that the suite gives a web view's pages: who is signed in, for its own services; the language;
// and that the page is shown by the suite.
class ContainerCookies
{
public:
    explicit ContainerCookies(KxWebViewContainer& container);

    // While it is off, the view's pages get no new session either; an old one still goes.
    void setSignInOn(bool on)
    {
        m_isSignInOn = on;
        m_signIn.setOn(on);
    }
    void setDevelopmentOn(bool on) { m_isDevelopmentOn = on; }
    // When there is a browser; from then on the services hear of every change.
    void attach() { m_signIn.attach(); }
    // Before a page is loaded.
    void prepare(const QString& url);

private:
    void expire(const QString& url, const QString& name);

    KxWebViewContainer& m_container;
    SignInCookies m_signIn;
    bool m_isSignInOn = false;
    bool m_isDevelopmentOn = true;
};
