#pragma once

#include <QObject>
#include <QStringList>

class KxWebViewContainer;

// The cookies that the suite gives a web view's pages: who is signed in, for its own services; the language;
// and that the page is shown by the suite.
class ContainerCookies : public QObject
{
public:
    explicit ContainerCookies(KxWebViewContainer& container);

    void setSignInOn(bool on) { m_isSignInOn = on; }
    void setDevelopmentOn(bool on) { m_isDevelopmentOn = on; }
    // When there is a browser; from then on the services hear of every change.
    void attach();
    // Before a page is loaded.
    void prepare(const QString& url);

private:
    void renewSignIn();

    KxWebViewContainer& m_container;
    bool m_isSignInOn = false;
    bool m_isDevelopmentOn = true;
    QStringList m_origins; // that have been told who is signed in
};
