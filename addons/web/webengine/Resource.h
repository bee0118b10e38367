#pragma once

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QString>
#include <QUrl>

namespace webengine {

// What this program answers a page itself, in place of a server.
struct Resource
{
    // Nothing is there; nor is a server asked.
    bool isMissing = false;
    // Where it is on the net instead.
    QUrl remote;
    QString file; // empty: the data
    QByteArray data;
    QByteArray mimeType; // empty: known by the name
    QList<QPair<QByteArray, QByteArray>> headers;
};

} // namespace webengine
