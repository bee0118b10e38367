#include "core/KSceneBase.h"

#include "core/KSceneItem.h"

#include <QObject>

KSceneBase::KSceneBase(void* defaultFunction)
    : m_defaultFunction(defaultFunction)
{}

KSceneBase::KSceneBase(const KSceneBase& other)
    : m_defaultFunction(other.m_defaultFunction)
{
    for (KSceneItem* item : other.m_items)
        registerItem(item);
}

KSceneBase& KSceneBase::operator=(const KSceneBase& other)
{
    if (this == &other)
        return *this;
    clear();
    m_defaultFunction = other.m_defaultFunction;
    for (KSceneItem* item : other.m_items)
        registerItem(item);
    return *this;
}

KSceneBase::~KSceneBase()
{
    clear();
}

void KSceneBase::registerItem(KSceneItem* item)
{
    m_items.append(item);
    if (!item->m_registries.contains(this))
        item->m_registries.append(this);
}

void KSceneBase::unregisterItem(KSceneItem* item)
{
    if (m_items.removeAll(item) > 0)
        item->_reset(this);
}

void* KSceneBase::match(const QObject* object) const
{
    const QMetaObject* metaClass = object ? object->metaObject() : nullptr;
    for (; metaClass; metaClass = metaClass->superClass()) {
        for (const KSceneItem* item : m_items) {
            if (item->metaClass() == metaClass)
                return item->funcPointer();
        }
    }
    return m_defaultFunction;
}

void KSceneBase::clear()
{
    for (KSceneItem* item : qAsConst(m_items))
        item->_reset(this);
    m_items.clear();
}
