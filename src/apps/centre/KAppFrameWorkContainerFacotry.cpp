/*
 * Keeps one table for the process, from a kind of container to the item that creates it. Libraries
 * register their items, and createAppContainer() looks up the kind and leaves the work to the item
 * found. The table doesn't own the items.
 */
#include "apps/centre/KAppFrameWorkContainerFacotry.h"

#include <QHash>

// Never deleted, because libraries unregister when they are unloaded, which may be very late.
static QHash<int, KAppFrameWorkContainerFacotryItemBase*>& containers()
{
    static auto* const all = new QHash<int, KAppFrameWorkContainerFacotryItemBase*>;
    return *all;
}

void KAppFrameWorkContainerFacotry::registerFrameWorkContainer(KAppFrameWorkContainerFacotryItemBase* item)
{
    containers()[item->type()] = item;
}

void KAppFrameWorkContainerFacotry::unRegisterFrameWorkContainer(
    const KAppFrameWorkContainerFacotryItemBase* item)
{
    // If B has replaced A for the same kind, A's later call must not remove B.
    if (containers().value(item->type()) == item)
        containers().remove(item->type());
}

AppFrameWork::IKAppContainer*
KAppFrameWorkContainerFacotry::createAppContainer(AppFrameWork::ContainerType type, QWidget* parent,
                                                  AppFrameWork::IKAppRuntimeEnv* environment)
{
    KAppFrameWorkContainerFacotryItemBase* const item = containers().value(type);
    return item ? item->createContainer(parent, environment) : nullptr;
}
