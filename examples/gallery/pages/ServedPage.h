#pragma once

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/engine/WebViewTypes.h"

#include <QWidget>

#include <vector>

class KxWebViewContainer;
class QBoxLayout;
class QLabel;

// What a page asks when it calls this program. It tells the page when that can begin.
class AskedProgram : public KxWebViewAsynJSObject
{
    Q_OBJECT

public:
    explicit AskedProgram(KxWebViewContainer* view);

    Q_SLOT void cefInitialize(const QString& address);
};

// What a page of the gallery has that shows a web page of the gallery's own server.
class ServedPage : public QWidget
{
protected:
    ServedPage();

    // The text behind what all pages begin with: how text and buttons look, in the colours of the address.
    static QByteArray wholePage(const QByteArray& text);
    // The server gives that page under the path from now on.
    static void serve(const char* path, const QByteArray& text, const char* description);
    // Returns its address with the skin's colours: those that all pages need, and these. Returns an empty
    // string if the servers can't start, which the user is told.
    QString address(const char* path, std::vector<const char*> colors = {});

    // Pictures wait from the one to the other.
    void showLoading();
    void finish(const QString& state);
    void finishWithoutEngine();
    // Ends the waiting if the browser engine can't run, which not every widget reports each time.
    void finishUnlessEngineRuns();

    // Says how the web page is doing; not in a layout yet.
    QLabel* const m_state;
};

// Shows one web page in a container, again when the skin changes and when a button is clicked.
class ContainerPage : public ServedPage
{
protected:
    struct Content
    {
        const char* path;
        const char* text;
        const char* description;         // what the server says of it
        std::vector<const char*> colors; // beside those that all pages need
        QString title;
        QString name; // for screen readers
        int height;
        KxWebViewCefJsApiFlag jsApi;
    };

    explicit ContainerPage(const Content& content, const QList<QWidget*>& buttons = {});

    void showEvent(QShowEvent* event) override;

    KxWebViewContainer* m_view = nullptr;

private:
    void load();

    const Content m_content;
    bool m_isStarted = false;
};
