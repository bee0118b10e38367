#pragma once

#include "Resource.h"

#include <QMap>
#include <QRect>
#include <QWebEngineUrlRequestInfo>

#include <functional>

namespace webengine {

class Page;

// What a page asks whoever made it, on the GUI thread.
class PageOwner
{
public:
    using ResourceType = QWebEngineUrlRequestInfo::ResourceType;

    struct Navigation
    {
        QUrl url;
        bool isMainFrame = true;
        bool isUserGesture = false;
        bool isRedirect = false;
        bool isForm = false;
        bool isPagesWish = false; // and not the program's
        // The page that requests it, or the address that was loading and redirects there.
        QUrl asker = {};
    };
    struct Window
    {
        QUrl url;
        QString frameName;
        int disposition = 0;
        QRect geometry;
        // The page is on its way there, which happens with forms only; all others wait for their owner.
        bool isLoading = false;
    };

    // False: the page stays where it is.
    virtual bool acceptsNavigation(const Navigation&) { return true; }
    virtual void prepareRequest(const QUrl&, ResourceType, QMap<QString, QString>& /*headers*/) {}
    // The asking document's address, or only its origin; "null" when it has none, empty when nobody but the
    // program asks. False leaves the request to the engine.
    virtual bool findResource(const QUrl&, const QByteArray& /*method*/, ResourceType, const QUrl& /*asker*/,
                              Resource&)
    {
        return false;
    }
    // Whether the page there is the program's own: it may read local files, and speak for the program.
    virtual bool isTrusted(const QUrl&) { return false; }
    virtual bool ignoresCertificateErrors() { return false; }
    virtual bool allowsWindows() { return false; }
    // A page that the owner's page has opened. Whoever takes it owns it; else it goes.
    virtual bool takeWindow(Page*, const Window&) { return false; }
    virtual void consoleMessage(const QString& /*message*/, const QString& /*source*/, int /*line*/) {}
    // What a script only tells.
    virtual void hear(const QString& /*news*/, const QString& /*argument*/) {}
    // Answers a script's call while the script waits.
    virtual QString answerCall(const QString& /*function*/, const QString& /*argument*/) { return {}; }

protected:
    ~PageOwner() = default;
};

} // namespace webengine
