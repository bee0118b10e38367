#pragma once

#include "Export.h"

#include <QWebEngineUrlSchemeHandler>

class QWebEngineProfile;

namespace webengine {

// Tells the engine the schemes that only this program can answer. Before the first profile.
void registerSchemes();
WEBENGINE_EXPORT bool isOwnScheme(const QUrl& url);

// Which page asks is written into the address of such a request, since the engine doesn't tell.
QUrl withPage(const QUrl& url, int pageId);

// Answers requests of those schemes with what the asking page's owner has under their address.
class SchemeReplies : public QWebEngineUrlSchemeHandler
{
public:
    void install(QWebEngineProfile& profile);
    void requestStarted(QWebEngineUrlRequestJob* job) override;
};

} // namespace webengine
