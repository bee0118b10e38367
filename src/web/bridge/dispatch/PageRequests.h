#pragma once

#include "platform/Export.h"

#include <QVariant>

class QNetworkReply;
class QNetworkRequest;
class QUrl;

// Requests that the program sends for pages. The program reaches servers that a browser wouldn't let the
// page reach, so every handler that sends requests for pages must use these functions.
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
// Returns the name by which pages know the error.
CORVANE_PART_EXPORT QString pageCallErrorName(int code);

// Returns whether pages may request the address. Only http and https are allowed: other schemes, such as
// "file", read what is private.
CORVANE_EXPORT bool isPageRequestAllowed(const QUrl& url);
// Returns whether a page may have the request sent. If `stranger` is empty, the page is one of the suite's
// own, and every request is allowed. Other pages can send any request to their own site. To other sites,
// they can send only GET and POST without headers and cookies of their own, as in a browser.
CORVANE_EXPORT bool maySend(const QUrl& stranger, const QUrl& url, const QByteArray& method,
                            const QVariantMap& headers, const QVariantMap& cookies);
// Returns whether the page may read the reply. If `stranger` is empty, the page is one of the suite's own and
// may. Other pages may if the reply is from their own site or allows that site in
// "Access-Control-Allow-Origin".
CORVANE_EXPORT bool mayRead(const QUrl& stranger, const QNetworkReply& reply);
// Adds the header that tells the server who makes the request: "Origin" if the page is of another site,
// otherwise "X-Requested-With". Calls refuseCompression() for pages that aren't the suite's own.
CORVANE_EXPORT void addAskingPage(QNetworkRequest& request, const QUrl& stranger);

// Asks the server not to compress its reply. Call it for servers that could be hostile: Qt unpacks a whole
// reply before the program can stop it, and a few megabytes can become gigabytes.
CORVANE_PART_EXPORT void refuseCompression(QNetworkRequest& request);

// Returns whether the names and values of the headers or cookies have no control characters. A line break
// would begin another request.
CORVANE_PART_EXPORT bool areSoundHeaders(const QVariantMap& headers);
// Sets the headers, except for those that only this program sets. If `stranger` isn't empty, the page is of
// another site and can't set "Host" and "Origin" either. If one of the headers isn't sound, returns false and
// sets none.
CORVANE_EXPORT bool setPageHeaders(QNetworkRequest& request, const QVariantMap& headers,
                                   const QUrl& stranger);

// Makes the request accept any certificate. Use it only if the product allows that, or if the request has
// no private data.
CORVANE_PART_EXPORT void acceptAllCertificates(QNetworkRequest& request);

// Escapes a name for a form or a query. Leaves "%20" unchanged, because pages may have encoded the name
// themselves.
QString escapedFormName(const QString& name);
// Escapes a value for a form or a query. Leaves "%20" unchanged, because pages may have encoded the value
// themselves.
QString escapedFormValue(const QString& value);
// Returns the values as a form, such as "a=1&b=2", sorted by name.
CORVANE_PART_EXPORT QString formText(const QVariantMap& values);
// Returns the address with `query` added at the end of its query, before the fragment.
CORVANE_EXPORT QString withQuery(const QString& address, const QString& query);

} // namespace corvane
