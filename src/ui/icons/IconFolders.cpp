#include "ui/icons/IconFolders.h"

#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QFileInfo>
#include <QHash>
#include <QResource>

namespace {

struct Listing
{
    // The time of the folder's last change. Not set if that was just before listing it, because later changes
    // could have the same time.
    QDateTime time;
    QSet<QString> names;
};

struct ResourceFolder : QResource
{
    using QResource::children;
    using QResource::QResource;
};

QHash<QString, Listing>& listings()
{
    static QHash<QString, Listing> all;
    return all;
}

bool isResource(const QString& path)
{
    return path.startsWith(':');
}

// Returns the possible paths of a file, in the order of the search path.
QStringList candidates(const QString& path)
{
    const int colon = path.indexOf(':');
    if (colon < 0 && QDir::isRelativePath(path))
        return {':' + path};
    if (colon < 2 || path.startsWith('/'))
        return {path};
    QStringList found;
    for (const QString& folder : QDir::searchPaths(path.left(colon)))
        found.append(QDir::cleanPath(folder + '/' + path.midRef(colon + 1)));
    return found;
}

QSet<QString> namesIn(const QString& folder)
{
    const QDateTime time = isResource(folder) ? QDateTime() : QFileInfo(folder).lastModified();
    const auto known = listings().constFind(folder);
    if (known != listings().constEnd() && known->time == time)
        return known->names;
    constexpr qint64 coarsestClock = 1000;
    Listing listing;
    if (time.msecsTo(QDateTime::currentDateTime()) > coarsestClock)
        listing.time = time;
    if (isResource(folder)) {
        // A directory iterator takes ten times as long, which would delay the first icon of every program.
        const QStringList names = ResourceFolder(folder).children();
        listing.names = QSet<QString>(names.cbegin(), names.cend());
    } else {
        QDirIterator files(folder, QDir::Files);
        while (files.hasNext()) {
            files.next();
            listing.names.insert(files.fileName());
        }
    }
    listings().insert(folder, listing);
    return listing.names;
}

} // namespace

QSet<QString> IconFolders::fileNames(const QString& folder)
{
    QSet<QString> names;
    for (const QString& candidate : candidates(folder))
        names = names.isEmpty() ? namesIn(candidate) : names + namesIn(candidate);
    return names;
}

QString IconFolders::resolved(const QString& path)
{
    for (const QString& candidate : candidates(path)) {
        if (QFileInfo::exists(candidate))
            return candidate;
    }
    return QString();
}

bool IconFolders::forgetResources()
{
    bool known = false;
    for (auto listing = listings().begin(); listing != listings().end();) {
        if (isResource(listing.key())) {
            listing = listings().erase(listing);
            known = true;
        } else {
            ++listing;
        }
    }
    return known;
}
