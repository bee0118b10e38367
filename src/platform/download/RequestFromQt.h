#pragma once

#include "platform/download/Request.h"

#include <QNetworkRequest>

namespace http {

// Returns a request with the address and headers of one that other classes have filled in.
inline Request requestFrom(const QNetworkRequest& other)
{
    Request request{other.url()};
    const QList<QByteArray> names = other.rawHeaderList();
    for (const QByteArray& name : names)
        request.setHeader(name, other.rawHeader(name));
    return request;
}

} // namespace http
