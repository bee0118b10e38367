#include "desktop/KScannerLoader.h"

#include "core/AddOnFunction.h"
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
    load(plugins);
    const auto get = corvane::functionOf<GetList>(m_library, "getScannarList");
    return get ? get(context, &scanners) : Failed;
}

long KScannerLoader::getImage(KPluginManager* plugins, void* context, QStringList& files)
{
    using GetImage = long (*)(void*, QStringList*);
    load(plugins);
    const auto get = corvane::functionOf<GetImage>(m_library, "getImageFromScanner");
    return get ? get(context, &files) : Failed;
}

long KScannerLoader::getImageSelected(KPluginManager* plugins, void* context, QString scanner,
                                      QStringList& files)
{
    using GetImage = qint32 (*)(void*, QString, QStringList*);
    load(plugins);
    const auto get = corvane::functionOf<GetImage>(m_library, "getImageFromSelectedScanner");
    return get ? get(context, scanner, &files) : Failed;
}
