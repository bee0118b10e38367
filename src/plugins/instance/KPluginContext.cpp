#include "plugins/instance/KPluginContext.h"

KPluginContext::KPluginContext(QObject* parent)
    : QObject(parent)
{}

KPluginContext::~KPluginContext() = default;

#include "moc_KPluginContext.cpp"
