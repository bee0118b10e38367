#pragma once

#include "Resource.h"

#include <QMap>
#include <QRect>
#include <QWebEngineUrlRequestInfo>

#include <functional>

namespace webengine {

class Page;

// The owner of a page, which decides on the page's requests. Called on the GUI thread.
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
        bool isPagesWish = false; // requested by the page, not by the program
        // The addresses that may have requested this one. For a redirection, these are the redirecting
        // address and the page that has requested it; otherwise, the page that requests this address. If the
        // engine doesn't report which of these cases applies, contains the addresses of all.
        QList<QUrl> askers = {};
    };
    struct Window
    {
        QUrl url;
        QString frameName;
        int disposition = 0;
        QRect geometry;
        // Whether the page is already being loaded. This happens only with forms; otherwise the new owner
        // starts it.
        bool isLoading = false;
        // The owner's page, with the addresses that have redirected to `url`.
        QList<QUrl> askers = {};
    };

    // Returns whether the page may go to the address.
    virtual bool acceptsNavigation(const Navigation&) { return true; }
    virtual void prepareRequest(const QUrl&, ResourceType, QMap<QString, QString>& /*headers*/) {}
    // Finds a resource that this program provides. asker is the address or the origin of the document that
    // requests it: "null" if it has no origin, and empty if the program itself requests it. Returns false to
    // leave the request to the engine.
    virtual bool findResource(const QUrl&, const QByteArray& /*method*/, ResourceType, const QUrl& /*asker*/,
                              Resource&)
    {
        return false;
    }
    // Returns whether the page is one of the program's own, which may read local files.
    virtual bool isTrusted(const QUrl&) { return false; }
    // Returns whether the shown page is one of the program's own and has no frames of other sites. Only then
    // may it show messages in the program's name and open any number of windows.
    virtual bool isAllTrusted() { return false; }
    // Returns whether the page may read all files in a folder that the user has chosen for it. Can wait for
    // the user.
    virtual bool mayReadFolder(const QString&) { return false; }
    virtual bool ignoresCertificateErrors() { return false; }
    virtual bool allowsWindows() { return false; }
    // Called when the owner's page has opened another page. Returns whether somebody has taken ownership of
    // it; otherwise it is deleted.
    virtual bool takeWindow(Page*, const Window&) { return false; }
    virtual void consoleMessage(const QString& /*message*/, const QString& /*source*/, int /*line*/) {}
    // Called when a script sends a message without waiting for a result.
    virtual void hear(const QString& /*news*/, const QString& /*argument*/) {}
    // Returns the result of a script's call, for which the script waits.
    virtual QString answerCall(const QString& /*function*/, const QString& /*argument*/) { return {}; }

protected:
    ~PageOwner() = default;
};

} // namespace webengine
