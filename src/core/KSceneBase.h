#pragma once

#include "platform/Export.h"

#include <QList>

class KSceneItem;
class QObject;

// Answers which function a scene uses for an object: that of the nearest class in the object's hierarchy for
// which an item is registered, else the default. The registry borrows its items; either side may be destroyed
// first.
class CORVANE_EXPORT KSceneBase
{
public:
    explicit KSceneBase(void* defaultFunction);
    // A copy holds the same items.
    KSceneBase(const KSceneBase& other);
    KSceneBase& operator=(const KSceneBase& other);
    ~KSceneBase();

    // Of several items for one class the first one counts.
    void registerItem(KSceneItem* item);
    void unregisterItem(KSceneItem* item);

    void* match(const QObject* object) const;

private:
    void clear();

    QList<KSceneItem*> m_items;
    void* m_defaultFunction;
};
