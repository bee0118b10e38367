#include "desktop/KScannerLoader.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "desktop/ScannerAddOn.h"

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
    load(plugins);
    const auto get = corvane::functionOf<decltype(&getScannarList)>(m_library, "getScannarList");
    return get ? get(context, &scanners) : Failed;
}

long KScannerLoader::getImage(KPluginManager* plugins, void* context, QStringList& files)
{
    load(plugins);
    const auto get = corvane::functionOf<decltype(&getImageFromScanner)>(m_library, "getImageFromScanner");
    return get ? get(context, &files) : Failed;
}

long KScannerLoader::getImageSelected(KPluginManager* plugins, void* context, QString scanner,
                                      QStringList& files)
{
    load(plugins);
    const auto get =
        corvane::functionOf<decltype(&getImageFromSelectedScanner)>(m_library, "getImageFromSelectedScanner");
    return get ? get(context, scanner, &files) : Failed;
}
