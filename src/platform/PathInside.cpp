#include "platform/PathInside.h"

#include <QDir>
#include <QFileInfo>

namespace platform {

namespace {

// The number of links that the system follows in one path.
constexpr int MostLinks = 40;

// Returns the path without links and "..". If it doesn't exist, resolves its nearest existing folder, or the
// target of a broken link.
QString realPath(const QString& path)
{
    QFileInfo existing(QDir::isAbsolutePath(path) ? path : QDir::currentPath() + '/' + path);
    QString rest;
    for (int links = 0; !existing.exists() && !existing.isRoot();) {
        if (existing.isSymLink() && ++links <= MostLinks) {
            existing.setFile(existing.symLinkTarget());
            continue;
        }
        rest = '/' + existing.fileName() + rest;
        existing.setFile(existing.path());
    }
    return QDir::cleanPath(existing.canonicalFilePath() + rest);
}

} // namespace

bool liesInside(const QString& path, const QString& folder)
{
    if (path.isEmpty() || folder.isEmpty())
        return false;
    // Resolving a path takes a system call for each of its parts.
    if (!QFileInfo::exists(folder) && QFileInfo::exists(path))
        return false;
    const QString inner = realPath(path);
    const QString outer = realPath(folder);
    return inner == outer || inner.startsWith(outer.endsWith('/') ? outer : outer + '/');
}

bool liesVisiblyInside(const QString& path, const QString& folder)
{
    const QString outer = realPath(folder);
    const int end = outer.endsWith('/') ? outer.size() - 1 : outer.size();
    return liesInside(path, folder) && !realPath(path).mid(end).contains("/.");
}

bool leadsInside(const QString& name)
{
    const QString cleaned = QDir::cleanPath(name);
    // The system would ignore everything after a zero.
    return !cleaned.isEmpty() && cleaned != "." && cleaned != ".." && !cleaned.startsWith("../") &&
           !cleaned.startsWith('/') && !cleaned.contains(QChar(0));
}

bool isPlainName(const QString& name)
{
    return !name.isEmpty() && !name.contains('/') && !name.contains('\\');
}

bool isPlainFileName(const QString& name)
{
    return isPlainName(name) && leadsInside(name);
}

QString pathInside(const QString& folder, const QString& name)
{
    const QString root = QFileInfo(folder).canonicalFilePath();
    if (!leadsInside(name) || root.isEmpty())
        return {};

    const QString cleaned = QDir::cleanPath(name);
    const QString below = root.endsWith('/') ? root : root + '/';
    for (int end = 0; end >= 0;) {
        end = cleaned.indexOf('/', end + 1);
        const QFileInfo step(below + cleaned.left(end));
        if (!step.isSymLink())
            continue;
        const QString target = step.canonicalFilePath();
        if (target != root && !target.startsWith(below))
            return {};
    }
    return below + cleaned;
}

} // namespace platform
