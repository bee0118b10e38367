#pragma once

#include "platform/Export.h"

#include <QVariant>

class QNetworkReply;
class QNetworkRequest;
class QUrl;

// What pages have the program ask of a server for them, in their own words. It reaches what their browser
// wouldn't let them reach, so every handler that sends for a page goes through here.
namespace corvane {

enum PageCallError {
    PageCall_Success = 0,
    PageCall_InvalidJson = 1,
    PageCall_EmptyFunction = 2,
    PageCall_NoSuchFunction = 3,
    PageCall_WrongParameterCount = 4,
    PageCall_ParameterMissing = 5,
    PageCall_InvalidParameter = 6,
    PageCall_NetworkError = 7,
    PageCall_NetworkTimeout = 8
};
// What pages know an error by.
QString pageCallErrorName(int code);

// Only of web servers: other schemes, such as "file", read what is no page's business.
CORVANE_EXPORT bool isPageRequestAllowed(const QUrl& url);
// Returns whether a page may have such a request sent. The suite's own pages, for which stranger is empty,
// may have any sent. Others send their own site any, but other sites only what their browser lets them send
// there without asking: GET and POST without headers and cookies of their own.
CORVANE_EXPORT bool maySend(const QUrl& stranger, const QUrl& url, const QByteArray& method,
                            const QVariantMap& headers, const QVariantMap& cookies);
// Returns whether the page may read the reply: it is one of the suite's own, for which stranger is empty, or
// the reply comes from its own site or allows that site in "Access-Control-Allow-Origin".
CORVANE_EXPORT bool mayRead(const QUrl& stranger, const QNetworkReply& reply);
// Adds the headers by which servers know who asks: that it is a script or, for another site, which site's
// page.
CORVANE_EXPORT void addAskingPage(QNetworkRequest& request, const QUrl& stranger);

// Names and values of headers or cookies. A line break in one of them would begin a request of its own.
bool areSoundHeaders(const QVariantMap& headers);
// False, and nothing is set, when one isn't sound.
CORVANE_EXPORT bool setPageHeaders(QNetworkRequest& request, const QVariantMap& headers);

// Only where the product says so, or for requests that carry nothing.
void acceptAllCertificates(QNetworkRequest& request);

// A part of a form or a query. Pages may have encoded it themselves, so "%20" stays what it is; only what
// would end the part is escaped.
QString escapedFormName(const QString& name);
QString escapedFormValue(const QString& value);
// "a=1&b=2", in the order of the names.
QString formText(const QVariantMap& values);
// Behind the query that is there, and before a "#".
CORVANE_EXPORT QString withQuery(const QString& address, const QString& query);

} // namespace corvane
