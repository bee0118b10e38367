#include "web/bridge/dispatch/ChosenPaths.h"

#include "platform/PathInside.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <QDir>

#include <algorithm>

void ChosenPaths::add(const QUrl& page, Use use, const QStringList& paths)
{
    for (const QString& path : paths) {
        if (!path.isEmpty())
            m_paths[{corvane::siteOf(page), use}] << QDir::cleanPath(path);
    }
}

QStringList ChosenPaths::chosen(const QUrl& page, Use use) const
{
    return m_paths.value({corvane::siteOf(page), use});
}

bool ChosenPaths::mayRead(const QUrl& page, const QString& path) const
{
    return chosen(page, Reading).contains(QDir::cleanPath(path));
}

bool ChosenPaths::mayWrite(const QUrl& page, const QString& path) const
{
    const QStringList folders = chosen(page, WritingInside);
    return chosen(page, Writing).contains(QDir::cleanPath(path)) ||
           std::any_of(folders.begin(), folders.end(),
                       [&](const QString& folder) { return platform::liesInside(path, folder); });
}
