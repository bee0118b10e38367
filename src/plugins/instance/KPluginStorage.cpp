#include "plugins/instance/KPluginStorage.h"

KPluginStorage::KPluginStorage(const Attribute& attribute)
    : m_attr(attribute)
{}

KPluginStorage::~KPluginStorage() = default;
