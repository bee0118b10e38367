#include "plugins/instance/IKPluginKeeper.h"

#include <atomic>

namespace {

std::atomic<IKPluginKeeper*> currentKeeper{nullptr};

} // namespace

IKPluginKeeper* IKPluginKeeper::current()
{
    return currentKeeper;
}

void IKPluginKeeper::setCurrent(IKPluginKeeper* keeper)
{
    currentKeeper = keeper;
}

IKPluginKeeper::IKPluginKeeper(QObject* parent)
    : QObject(parent)
{}

IKPluginKeeper::~IKPluginKeeper()
{
    IKPluginKeeper* self = this;
    currentKeeper.compare_exchange_strong(self, nullptr);
}

#include "moc_IKPluginKeeper.cpp"
