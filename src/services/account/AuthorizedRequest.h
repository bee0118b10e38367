#pragma once

#include "platform/download/Request.h"
#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"

#include <QNetworkRequest>

namespace corvane {

// Returns the request's address and headers, with the account's cookies and headers if the address is allowed
// to get them.
inline http::Request authorizedRequest(QNetworkRequest request, const QString& method)
{
    kacctoutsdk::KAccountSdkProxy* const accounts = accountSdk();
    if (kacctoutsdk::IAuthProvider* const provider = accounts ? accounts->getAuthProvider() : nullptr)
        provider->authorizeRequest(&request, method, request.url());
    http::Request authorized{request.url()};
    const QList<QByteArray> names = request.rawHeaderList();
    for (const QByteArray& name : names)
        authorized.setHeader(name, request.rawHeader(name));
    return authorized;
}

} // namespace corvane
