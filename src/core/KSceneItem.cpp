#include "core/KSceneItem.h"

#include "core/KSceneBase.h"

KSceneItem::KSceneItem(const QMetaObject* metaClass, void* function)
    : m_class(metaClass)
    , m_function(function)
{}

KSceneItem::~KSceneItem()
{
    const QVector<KSceneBase*> registries = m_registries;
    for (KSceneBase* registry : registries)
        registry->unregisterItem(this);
}
