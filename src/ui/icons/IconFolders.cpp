#include "ui/icons/IconFolders.h"

#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QFileInfo>
#include <QHash>
#include <QResource>

#include <private/qabstractfileengine_p.h>

namespace {

struct Listing
{
    // The time of the folder's last change. Not set if that was just before listing it, because later changes
    // could have the same time.
    QDateTime time;
    QStringList names;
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

// Returns the names of the library's own icons that begin with start. Listing their folder would take longer
// than everything else that the first icon of a program needs, so the names are searched in the icons' list.
QStringList shippedNames(const QString& start)
{
    static const QByteArray list = [] {
        const QResource resource(QStringLiteral(":/corvane/icons.qrc"));
        const auto all =
            QByteArray::fromRawData(reinterpret_cast<const char*>(resource.data()), int(resource.size()));
        const int begin = all.indexOf("\"/shared/corvane\"");
        return all.mid(begin, all.indexOf("</qresource>", begin) - begin);
    }();
    const QByteArray wanted = start.toUtf8();
    QStringList names;
    for (int at = list.indexOf(wanted); at > 0; at = list.indexOf(wanted, at + 1)) {
        // A name is an element's text or alias.
        const char before = list[at - 1];
        if (before == '>' || before == '"')
            names.append(QString::fromUtf8(list.mid(at, list.indexOf(before == '"' ? '"' : '<', at) - at)));
    }
    return names;
}

const QStringList& namesIn(const QString& folder)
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
        // A directory iterator takes ten times as long.
        listing.names = ResourceFolder(folder).children();
    } else {
        QDirIterator files(folder, QDir::Files);
        while (files.hasNext()) {
            files.next();
            listing.names.append(files.fileName());
        }
    }
    return listings().insert(folder, listing)->names;
}

// Makes the library's own icons available in the folder ":/shared/icons", too, which programs and style
// sheets use. Files that a program or skin has there replace them, and a search for icons finds only those.
class SharedFolder : public QAbstractFileEngineHandler
{
public:
    QAbstractFileEngine* create(const QString& path) const override
    {
        const QLatin1String folder(":/shared/icons");
        if (!path.startsWith(folder) || QResource(path).isValid())
            return nullptr;
        return QAbstractFileEngine::create(IconFolders::Shipped + path.midRef(folder.size()));
    }
};

// Exists from the beginning, because programs without a skin use the icons, too.
const SharedFolder ownIcons;

} // namespace

QStringList IconFolders::fileNames(const QString& folder, const QString& start)
{
    QStringList names;
    for (const QString& candidate : candidates(folder)) {
        if (candidate == Shipped) {
            names += shippedNames(start);
            continue;
        }
        const QStringList& all = namesIn(candidate);
        std::copy_if(all.begin(), all.end(), std::back_inserter(names),
                     [&start](const QString& name) { return name.startsWith(start); });
    }
    return names;
}

QString IconFolders::resolved(const QString& path)
{
    for (const QString& candidate : candidates(path)) {
        // Not QFileInfo for resources, for which the library's icons are also in the folder of programs.
        if (isResource(candidate) ? QResource(candidate).isValid() : QFileInfo::exists(candidate))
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
