#include "platform/PathInside.h"

#include <QDir>
#include <QFileInfo>

namespace platform {

bool leadsInside(const QString& name)
{
    const QString cleaned = QDir::cleanPath(name);
    // Beyond a zero the system wouldn't read on.
    return !cleaned.isEmpty() && cleaned != "." && cleaned != ".." && !cleaned.startsWith("../") &&
           !cleaned.startsWith('/') && !cleaned.contains(QChar(0));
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
