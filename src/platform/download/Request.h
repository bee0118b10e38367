#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QUrl>

#include <chrono>

namespace http {

// The address and headers of a request to a web server, and its limits.
struct CORVANE_EXPORT Request
{
    // The redirections that are followed. With NotFollowed, they are returned as the response. Otherwise, a
    // redirection that isn't allowed ends the request with the error HttpAnswer::Refused.
    enum Redirections {
        NotFollowed,
        OnSameServer,
        NotLessSafe, // all except from https to http
    };

    QUrl url = {};
    QList<QPair<QByteArray, QByteArray>> headers = {};
    Redirections redirections = NotFollowed;
    // The longest time for which the server may be silent. 0 stands for the usual time.
    std::chrono::milliseconds longestSilence = {};

    // Returns a header's value, or an empty array if there is none. Ignores the case of `name`.
    QByteArray header(const QByteArray& name) const;
    // Adds the header or replaces its value. If `value` is null, removes the header.
    void setHeader(const QByteArray& name, const QByteArray& value);
    void removeHeader(const QByteArray& name);
};

} // namespace http
