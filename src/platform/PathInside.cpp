#include "platform/PathInside.h"

#include <QDir>
#include <QFileInfo>

namespace platform {

QString pathInside(const QString& folder, const QString& name)
{
    const QString cleaned = QDir::cleanPath(name);
    const bool isOutside = cleaned.isEmpty() || cleaned == "." || cleaned == ".." ||
                           cleaned.startsWith("../") || cleaned.startsWith('/');
    const QString root = QFileInfo(folder).canonicalFilePath();
    // Beyond a zero the system wouldn't read on.
    if (isOutside || cleaned.contains(QChar(0)) || root.isEmpty())
        return {};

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
