#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QStringList>

// The headers with which programs of the suite call the maker's web services. The credentials stand in the
// product file; for a service without any there are no headers at all. From any thread, while the application
// object lives.
namespace vek::zarn {

using KZarnRpcHeaderData = QMap<QByteArray, QByteArray>;

// With the credentials of a product for a service: "pc-office" and "account".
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
// For requests that the session's cookies authorise.
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateCookiesCodeHeaderData(const QByteArray& body,
                                                                   const QString& contentType);
// For the store of temporary objects, which has two pairs of credentials.
CORVANE_EXPORT KZarnRpcHeaderData rpcGenerateTempStoreHeader(const QString& first, const QString& second,
                                                             const QString& contentDigest,
                                                             const QString& contentType,
                                                             const QString& clientType, bool isSecondPair);
// The code with which stores recognise the sender of a request, made from what the request says.
QByteArray rpcStoreSignature(const QString& secretKey, const QStringList& parts);
// The time as requests say it.
QString rpcRequestDate();

// Empty where the product has none.
CORVANE_EXPORT QString rpcQueryVekAccessID(const QString& product, const QString& service);
CORVANE_EXPORT QString rpcQueryVekSecretKey(const QString& product, const QString& service, const QString&);

} // namespace vek::zarn
