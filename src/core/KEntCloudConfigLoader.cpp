#include "core/KEntCloudConfigLoader.h"

#include "platform/krt/product.h"

KEntCloudConfigLoader::KEntCloudConfigLoader(QObject* parent)
    : QObject(parent)
{
    krt::kentcloudconfig::init();
}

#include "moc_KEntCloudConfigLoader.cpp"
