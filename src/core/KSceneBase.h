#pragma once

#include "platform/Export.h"

#include <QList>

class KSceneItem;
class QObject;

// Finds the function that a scene uses for an object: that of the nearest class in the object's hierarchy
// with a registered item, or the default one. Doesn't take ownership of items, which can be deleted at any
// time.
class CORVANE_EXPORT KSceneBase
{
public:
    explicit KSceneBase(void* defaultFunction);
    // Copies the list of items, not the items.
    KSceneBase(const KSceneBase& other);
    KSceneBase& operator=(const KSceneBase& other);
    ~KSceneBase();

    // Registers an item. If a class has several, the first one is used.
    void registerItem(KSceneItem* item);
    void unregisterItem(KSceneItem* item);

    void* match(const QObject* object) const;

private:
    void clear();

    QList<KSceneItem*> m_items;
    void* m_defaultFunction;
};
