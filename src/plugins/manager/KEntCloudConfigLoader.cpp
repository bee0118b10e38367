#include "plugins/manager/KEntCloudConfigLoader.h"

#include "platform/krt/product.h"
#include "plugins/manager/KPluginMonitor.h"

KEntCloudConfigLoader::KEntCloudConfigLoader(QObject* parent)
    : QObject(parent)
{
    krt::kentcloudconfig::init();
    KPluginMonitor::loadOnceListed(this, "kentcloudconfig");
}

#include "moc_KEntCloudConfigLoader.cpp"
