#pragma once

#include "Export.h"

#include <QWebEngineUrlSchemeHandler>

class QWebEngineProfile;
class QWebEngineUrlRequestInfo;

namespace webengine {

// Tells the engine the schemes that only this program can answer. Before the first profile.
void registerSchemes();
// False when it isn't the name of one, or has another meaning. Before registerSchemes, if it may be like the
// others.
bool addOwnScheme(const QString& name);
WEBENGINE_EXPORT bool isOwnScheme(const QUrl& url);
// Those that the engine answers itself.
WEBENGINE_EXPORT bool isEngineScheme(const QString& name);

// Tells which page asks for such an address, and what for, since the engine doesn't.
void markPage(QWebEngineUrlRequestInfo& request, int pageId);

// Answers requests of those schemes with what the asking page's owner has under their address.
class SchemeReplies : public QWebEngineUrlSchemeHandler
{
public:
    void install(QWebEngineProfile& profile);
    void requestStarted(QWebEngineUrlRequestJob* job) override;
};

} // namespace webengine
