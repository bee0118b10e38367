#pragma once

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/engine/WebViewTypes.h"

#include <QWidget>

#include <vector>

class KxWebViewContainer;
class QBoxLayout;
class QLabel;

// The functions that a page can call. Notifies the page when it can call them.
class AskedProgram : public KxWebViewAsynJSObject
{
    Q_OBJECT

public:
    explicit AskedProgram(KxWebViewContainer* view);

    Q_SLOT void cefInitialize(const QString& address);
};

// A page of the gallery that shows a web page from the gallery's own server. The web page follows the skin
// without being loaded again, so that it keeps what the user has typed.
class ServedPage : public QWidget
{
protected:
    ServedPage();

    // Returns `text` after the beginning that all pages have, which defines how text and buttons look.
    static QByteArray wholePage(const QByteArray& text);
    // Makes the server return the page for this path.
    static void serve(const char* path, const QByteArray& text, const char* description);
    // Returns the page's address with the colours that all pages need, and the given ones. If the servers
    // can't be started, shows the error and returns an empty string.
    QString address(const char* path, std::vector<const char*> colors = {});
    // Creates the view's browser, which has the skin's colour until the page is drawn.
    static void createBrowser(KxWebViewContainer& view, const QString& url);

    // Runs a script in the web page, if there is one.
    virtual void runScript(const QString& script) = 0;
    // Returns the script that gives the web page the current skin's colours.
    QString newColors() const;

    // Shows that the page is loading. Images of the gallery wait until finish() is called.
    void showLoading();
    void finish(const QString& state);
    void finishWithoutEngine();
    // Ends the waiting if the browser engine can't run, which not every widget reports each time.
    void finishUnlessEngineRuns();

    // Shows the state of the web page. Subclasses add it to a layout.
    QLabel* const m_state;

private:
    void updateColors();

    std::vector<const char*> m_colors; // empty until the first call of address()
    bool m_areColorsOld = false;       // whether the skin has changed since the page got its colours
};

// Shows one web page, which is loaded again if the user clicks a button.
class ContainerPage : public ServedPage
{
protected:
    struct Content
    {
        const char* path;
        const char* text;
        const char* description;         // shown in the server's list
        std::vector<const char*> colors; // in addition to those that all pages need
        QString title;
        QString name; // the name that screen readers use
        int height;
        KxWebViewCefJsApiFlag jsApi;
    };

    explicit ContainerPage(const Content& content, const QList<QWidget*>& buttons = {});

    void showEvent(QShowEvent* event) override;
    void runScript(const QString& script) override;

    KxWebViewContainer* m_view = nullptr;

private:
    void load();

    const Content m_content;
    bool m_isStarted = false;
};
