#include "web/jsapi/ProtectedPaths.h"

#include "core/PathHelpers.h"
#include "platform/krt/dirs.h"

bool corvane::isProtectedPath(const QString& path)
{
    return krt::dirs::inBlackDownloadDir(path) || isPathInAddonPool(path) || krt::dirs::inJsAddonsDir(path) ||
           krt::dirs::runsByItself(path);
}
