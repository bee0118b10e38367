/*
 * Maps style names to items that can create the styles. An item enters itself when constructed and
 * leaves when destroyed, so the two global items below make their styles available as soon as this
 * library is loaded. The map holds plain pointers and never deletes an item.
 */
#include "ui/draw/style/KStyleFactory.h"

#include "ui/draw/style/NuvoDefaultStyle.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QHash>

namespace {

// Returns the registered items. Created by the first registration, and therefore deleted after all items of
// this library.
QHash<QString, KStyleFactoryItemBase*>& registry()
{
    static QHash<QString, KStyleFactoryItemBase*> items;
    return items;
}

const KStyleFactoryItem<NuvoStyle> nuvoStyle("NuvoStyle");
const KStyleFactoryItem<NuvoDefaultStyle> nuvoDefaultStyle("NuvoDefaultStyle");

} // namespace

KStyleFactoryItemBase::KStyleFactoryItemBase(const QString& name)
    : m_name(name)
{}

KStyleFactoryItemBase::~KStyleFactoryItemBase() = default;

void KStyleFactory::registerCommand(KStyleFactoryItemBase* item)
{
    // A later item with the same name replaces the earlier one.
    registry().insert(item->className(), item);
}

void KStyleFactory::unregisterCommand(KStyleFactoryItemBase* item)
{
    const auto entry = registry().find(item->className());
    if (entry != registry().end() && entry.value() == item)
        registry().erase(entry);
}

QStyle* KStyleFactory::createStyle(const QString& name)
{
    // An unknown name yields a null pointer and adds no entry.
    const KStyleFactoryItemBase* item = registry().value(name);
    return item ? item->create() : nullptr;
}

void KStyleFactory::clearFactory()
{
    // Items stay alive, and their later unregistration finds no entry and does nothing.
    registry().clear();
}
