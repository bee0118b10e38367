/*
 * Reads and changes the headers of a request, ignoring the case of their names.
 */
#include "platform/download/Request.h"

#include "platform/download/Response.h"

#include <algorithm>

namespace http {

QByteArray Request::header(const QByteArray& name) const
{
    // Borrows the search of Response, for which the status code doesn't matter.
    return Response{0, headers}.header(name);
}

void Request::setHeader(const QByteArray& name, const QByteArray& value)
{
    // Removes all entries of that name, so a null value needs nothing more. An empty value that
    // isn't null is still added.
    removeHeader(name);
    if (!value.isNull())
        headers.append({name, value});
}

void Request::removeHeader(const QByteArray& name)
{
    const auto isIt = [&name](const auto& header) {
        return header.first.compare(name, Qt::CaseInsensitive) == 0;
    };
    headers.erase(std::remove_if(headers.begin(), headers.end(), isIt), headers.end());
}

} // namespace http
