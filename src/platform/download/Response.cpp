/*
 * Looks up a response header by name and returns the first match if there are several.
 */
#include "platform/download/Response.h"

namespace http {

QByteArray Response::header(const QByteArray& name) const
{
    for (const auto& [key, value] : headers) {
        if (key.compare(name, Qt::CaseInsensitive) == 0)
            return value;
    }
    return {};
}

} // namespace http
