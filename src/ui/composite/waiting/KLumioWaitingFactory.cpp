/*
 * Keeps one map of raw item pointers, shared by all the static functions, and creates skeletons by
 * looking up the ID there.
 */
#include "ui/composite/waiting/KLumioWaitingFactory.h"

#include "ui/composite/waiting/KLumioWaitingPathBase.h"

KLumioWaitingPathFactoryItemBase::KLumioWaitingPathFactoryItemBase(const QString& id)
    : m_id(id)
{}

KLumioWaitingPathFactoryItemBase::~KLumioWaitingPathFactoryItemBase() = default;

KLumioWaitingFactory::Items& KLumioWaitingFactory::items()
{
    // Created on first use, so a static object in another source file can register an item during
    // its own initialisation.
    static Items items;
    return items;
}

void KLumioWaitingFactory::registerWaitingPath(KLumioWaitingPathFactoryItemBase* item)
{
    if (!item)
        return;
    const QString id = item->getWaitingFactoryId();
    if (items().contains(id))
        qWarning("Repeated waiting type: %s", qUtf8Printable(id));
    else
        items().insert(id, item);
}

void KLumioWaitingFactory::unregisterWaitingPath(KLumioWaitingPathFactoryItemBase* item)
{
    // Compares the pointers, because an item that was refused as a duplicate must not remove the
    // one registered under its ID.
    if (item && items().value(item->getWaitingFactoryId()) == item)
        items().remove(item->getWaitingFactoryId());
}

KLumioWaitingPathBase* KLumioWaitingFactory::createWaitingPath(const QString& id)
{
    KLumioWaitingPathFactoryItemBase* const item = items().value(id);
    return item ? item->create() : nullptr;
}

KLumioWaitingFactory::Items KLumioWaitingFactory::getLumioWaitingFactoryItems()
{
    return items();
}

void KLumioWaitingFactory::clearFactory()
{
    // Forgets the items without deleting them.
    items().clear();
}
