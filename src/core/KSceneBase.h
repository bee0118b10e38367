#pragma once

#include "platform/Export.h"

#include <QList>

class KSceneItem;
class QObject;

// Finds the function that a scene uses for an object. Takes it from the item that is registered for the
// object's class, or else for its nearest base class. If there is none, uses the default function. Doesn't
// take ownership of items, which can be deleted at any time.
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
