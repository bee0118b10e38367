#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

class KLumioWaitingPathBase;

// Creates one type of skeleton that a module describes in code.
class CORVANE_EXPORT KLumioWaitingPathFactoryItemBase
{
public:
    explicit KLumioWaitingPathFactoryItemBase(const QString& id);
    virtual ~KLumioWaitingPathFactoryItemBase();

    QString getWaitingFactoryId() const { return m_id; }
    // The caller's.
    virtual KLumioWaitingPathBase* create() = 0;

private:
    const QString m_id;
};

// The skeletons that modules describe in code, by id. A module registers its items when it is loaded, owns
// them and takes them out before it is unloaded. For the GUI thread.
class CORVANE_EXPORT KLumioWaitingFactory
{
public:
    using Items = QMap<QString, KLumioWaitingPathFactoryItemBase*>;

    // The first item of an id stays.
    static void registerWaitingPath(KLumioWaitingPathFactoryItemBase* item);
    static void unregisterWaitingPath(KLumioWaitingPathFactoryItemBase* item);
    // Null for an id that nobody registered.
    static KLumioWaitingPathBase* createWaitingPath(const QString& id);
    static Items getLumioWaitingFactoryItems();
    static void clearFactory();

private:
    static Items& items();
};
