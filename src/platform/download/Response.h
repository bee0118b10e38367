#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QList>
#include <QMetaType>
#include <QPair>

namespace http {

// The status and headers of a server's response.
struct CORVANE_EXPORT Response
{
    int statusCode = 0; // 0 if there is no response yet
    QList<QPair<QByteArray, QByteArray>> headers = {};

    // Returns a header's value, or an empty array if there is none. Ignores the case of `name`.
    QByteArray header(const QByteArray& name) const;
};

} // namespace http

Q_DECLARE_METATYPE(http::Response)
