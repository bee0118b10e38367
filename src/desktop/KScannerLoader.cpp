#include "desktop/KScannerLoader.h"

#include "core/KLibraries.h"

#include <QLibrary>

namespace {

constexpr long Failed = 1;

} // namespace

bool KScannerLoader::load(KPluginManager* plugins)
{
    if (!m_library && plugins)
        m_library = KLibraries::holdAddOn("kscanner");
    return m_library != nullptr;
}

long KScannerLoader::getList(KPluginManager* plugins, void* context, QStringList& scanners)
{
    using GetList = long (*)(void*, QStringList*);
    const auto get =
        load(plugins) ? reinterpret_cast<GetList>(m_library->resolve("getScannarList")) : nullptr;
    return get ? get(context, &scanners) : Failed;
}

long KScannerLoader::getImage(KPluginManager* plugins, void* context, QStringList& files)
{
    using GetImage = long (*)(void*, QStringList*);
    const auto get =
        load(plugins) ? reinterpret_cast<GetImage>(m_library->resolve("getImageFromScanner")) : nullptr;
    return get ? get(context, &files) : Failed;
}

long KScannerLoader::getImageSelected(KPluginManager* plugins, void* context, QString scanner,
                                      QStringList& files)
{
    using GetImage = qint32 (*)(void*, QString, QStringList*);
    const auto get = load(plugins)
                         ? reinterpret_cast<GetImage>(m_library->resolve("getImageFromSelectedScanner"))
                         : nullptr;
    return get ? get(context, scanner, &files) : Failed;
}
