#include "plugins/manager/KEntryControlLoader.h"

#include "core/KLibraries.h"
#include "platform/krt/product.h"
#include "plugins/manager/KPluginMonitor.h"

#include <QLibrary>

KEntryControlLoader::KEntryControlLoader(QObject* parent)
    : QObject(parent)
{
    const QString name = "kentrycontrol";
    if (const auto library = KLibraries::holdAddOn(name))
        krt::kentrycontrol::init(library->fileName());
    KPluginMonitor::loadOnceListed(this, name);
}

#include "moc_KEntryControlLoader.cpp"
