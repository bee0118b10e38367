#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

class KLumioWaitingPathBase;

// Creates skeletons of one type, which a module implements in code.
class CORVANE_EXPORT KLumioWaitingPathFactoryItemBase
{
public:
    explicit KLumioWaitingPathFactoryItemBase(const QString& id);
    virtual ~KLumioWaitingPathFactoryItemBase();

    QString getWaitingFactoryId() const { return m_id; }
    // Creates a skeleton, which the caller owns.
    virtual KLumioWaitingPathBase* create() = 0;

private:
    const QString m_id;
};

// The skeletons that modules implement in code, keyed by ID. A module registers its items when it is loaded,
// owns them, and removes them before it is unloaded. GUI thread only.
class CORVANE_EXPORT KLumioWaitingFactory
{
public:
    using Items = QMap<QString, KLumioWaitingPathFactoryItemBase*>;

    // Registers the item. Does nothing if the ID is registered already.
    static void registerWaitingPath(KLumioWaitingPathFactoryItemBase* item);
    static void unregisterWaitingPath(KLumioWaitingPathFactoryItemBase* item);
    // Returns a new skeleton, or null if the ID isn't registered.
    static KLumioWaitingPathBase* createWaitingPath(const QString& id);
    static Items getLumioWaitingFactoryItems();
    static void clearFactory();

private:
    static Items& items();
};
