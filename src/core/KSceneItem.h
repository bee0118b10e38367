#pragma once

#include "platform/Export.h"

#include <QVector>

struct QMetaObject;
class KSceneBase;

// The function that a scene uses for objects of one class. Removes itself from all registries when deleted.
class CORVANE_EXPORT KSceneItem
{
public:
    KSceneItem(const QMetaObject* metaClass, void* function);
    ~KSceneItem();
    KSceneItem(const KSceneItem&) = delete;
    KSceneItem& operator=(const KSceneItem&) = delete;

    const QMetaObject* metaClass() const { return m_class; }
    void* funcPointer() const { return m_function; }

private:
    friend class KSceneBase;
    // Removes a registry that no longer has this item.
    void _reset(KSceneBase* registry) { m_registries.removeAll(registry); }

    const QMetaObject* m_class;
    void* m_function;
    QVector<KSceneBase*> m_registries;
};
