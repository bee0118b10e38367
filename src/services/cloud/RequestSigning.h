#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QStringList>

// Creates the headers with which programs of the suite sign requests to the maker's web services. The
// credentials are in the product file; without any for a service, there are no headers. Thread-safe while the
// application object exists.
namespace vek::zarn {

using KZarnRpcHeaderData = QMap<QByteArray, QByteArray>;

// Signs a request with the credentials of a product for a service, for example "pc-office" and "account".
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateAuthCodeHeaderDataByApp(const QString& product,
                                                                     const QString& service,
                                                                     const QByteArray& body,
                                                                     const QString& scheme,
                                                                     const QString& contentType);
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateAuthCodeHeaderDataByKey(const QString& accessId,
                                                                     const QString& secretKey,
                                                                     const QByteArray& body,
                                                                     const QString& scheme,
                                                                     const QString& contentType);
// Creates the headers of a request that is authorised by the session's cookies.
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateCookiesCodeHeaderData(const QByteArray& body,
                                                                   const QString& contentType);
// Signs a request to the store of temporary objects, which has two pairs of credentials.
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateTempStoreHeader(const QString& first, const QString& second,
                                                             const QString& contentDigest,
                                                             const QString& contentType,
                                                             const QString& clientType, bool isSecondPair);
// Returns the signature with which a store for objects verifies requests. `parts` are the signed parts of the
// request.
CORVANE_PART_EXPORT QByteArray rpcStoreSignature(const QString& secretKey, const QStringList& parts);
// Returns the current time in the format of request headers.
CORVANE_PART_EXPORT QString rpcRequestDate();

// Returns the ID of the product's credentials for the service, or an empty string if there are none.
CORVANE_EXPORT QString rpcQueryVekAccessID(const QString& product, const QString& service);
// Returns the secret key of the product's credentials for the service, or an empty string if there are none.
CORVANE_EXPORT QString rpcQueryVekSecretKey(const QString& product, const QString& service, const QString&);

} // namespace vek::zarn
