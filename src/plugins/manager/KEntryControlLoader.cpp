#include "plugins/manager/KEntryControlLoader.h"

#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/manager/KPluginMonitor.h"

#include <QLibrary>

KEntryControlLoader::KEntryControlLoader(QObject* parent)
    : QObject(parent)
{
    const QString name = "kentrycontrol";
    const QString file = krt::getLibFileName(name);
    KLibraries* const libraries = KLibraries::getInstance();
    if (libraries && libraries->loadPluginByDllName(name, file, "addons/" + name))
        krt::kentrycontrol::init(libraries->itemref(file)->fileName());
    KPluginMonitor::loadOnceListed(this, name);
}

#include "moc_KEntryControlLoader.cpp"
