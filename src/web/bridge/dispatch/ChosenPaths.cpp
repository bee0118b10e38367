/*
 * Records the paths chosen in a page's dialogs under the page's site and the kind of use, and
 * checks later requests against them. A choice for one use grants no other: a path chosen for
 * saving can't be read because of that.
 */
#include "web/bridge/dispatch/ChosenPaths.h"

#include "platform/PathInside.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <algorithm>

namespace {

// Returns whether path is one of the chosen paths. Follows links and "..".
bool contains(const QStringList& chosen, const QString& path)
{
    // Two paths that lie inside each other are the same, however they are written.
    return std::any_of(chosen.begin(), chosen.end(), [&](const QString& each) {
        return platform::liesInside(path, each) && platform::liesInside(each, path);
    });
}

} // namespace

void ChosenPaths::add(const QUrl& page, Use use, const QStringList& paths)
{
    for (const QString& path : paths) {
        // An empty path means that nothing was chosen, so it must not become an entry.
        if (!path.isEmpty())
            m_paths[{corvane::siteOf(page), use}] << path;
    }
}

QStringList ChosenPaths::chosen(const QUrl& page, Use use) const
{
    return m_paths.value({corvane::siteOf(page), use});
}

bool ChosenPaths::mayRead(const QUrl& page, const QString& path) const
{
    return contains(chosen(page, Reading), path);
}

// Accepts either exactly the chosen name or a path in a chosen folder.
bool ChosenPaths::mayWrite(const QUrl& page, const QString& path) const
{
    const QStringList folders = chosen(page, WritingInside);
    return contains(chosen(page, Writing), path) ||
           std::any_of(folders.begin(), folders.end(), [&](const QString& folder) {
               // Hidden files contain settings, and many programs run commands from them.
               return platform::liesVisiblyInside(path, folder);
           });
}
