#pragma once

#include "Export.h"

#include <QWebEngineUrlSchemeHandler>

class QWebEngineProfile;
class QWebEngineUrlRequestInfo;

namespace webengine {

// Registers the schemes that only this program handles with the engine. Call before the first profile is
// created.
void registerSchemes();
// Adds a scheme. Returns false if the name is invalid or the scheme has another meaning. For full rights,
// call before registerSchemes().
bool addOwnScheme(const QString& name);
bool isOwnScheme(const QUrl& url);
// Returns whether neither the engine nor this program handles the address. An empty address is the engine's.
WEBENGINE_EXPORT bool belongsToOtherProgram(const QUrl& url);

// Marks a request with the page's ID, because the engine doesn't tell SchemeReplies which page has sent it.
// If isForStranger is true, a page of another site sends the request, which is blocked if too many are
// waiting for their answer.
void markPage(QWebEngineUrlRequestInfo& request, int pageId, bool isForStranger);

// Handles the requests of the program's own schemes with the resources of the page's owner.
class SchemeReplies : public QWebEngineUrlSchemeHandler
{
public:
    void install(QWebEngineProfile& profile);
    void requestStarted(QWebEngineUrlRequestJob* job) override;
};

} // namespace webengine
