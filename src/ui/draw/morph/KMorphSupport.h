#pragma once

#include "platform/Export.h"
#include "ui/draw/morph/KMorphOption.h"

#include <QPointer>
#include <QStringList>

class KMorphManager;

// An object that animates its own look by named morphs: progress values that run from 0 to 1 or back. The
// object reads its values in updateForMorphing() and repaints. Without a manager nothing runs and every morph
// reads as finished.
class CORVANE_EXPORT KMorphSupport
{
public:
    enum BoundType { UpperBound, MiddleBound, LowerBound };

    KMorphSupport() = default;
    KMorphSupport(const KMorphSupport&) = delete;
    KMorphSupport& operator=(const KMorphSupport&) = delete;
    virtual ~KMorphSupport();

    // Names are local to this object.
    bool addMorphProperty(const QString& name, double initialValue);
    bool addMorphProperty(const QString& name, BoundType bound);
    bool removeMorphProperty(const QString& name);

    bool runMorphForward(const QString& name, const KMorphOption& option);
    bool runMorphBackward(const QString& name, const KMorphOption& option);
    bool runMorphForward(const QString& name, int duration);
    bool runMorphBackward(const QString& name, int duration);
    bool stopMorph(const QString& name, bool toStart);

    bool forceMorphValue(const QString& name, double value);
    bool forceMorphValue(const QString& name, BoundType bound);
    void forceMorphProgress(const QString& name, double progress);

    bool isMorphRunning(const QString& name) const;
    int morphDirection(const QString& name) const;
    double morphTime(const QString& name) const;
    double morphValue(const QString& name) const;

protected:
    friend class KMorphManager;

    virtual KMorphManager* relativeMorphManager() const = 0;
    // The names of the morphs that run, on every tick, and one name when a morph starts or ends.
    virtual void updateForMorphing(const QStringList& names);
    virtual void morphStartEvent(const QString& name, bool forward);
    virtual void morphEndEvent(const QString& name, bool forward);

private:
    // The manager that holds morphs of this object, to be told when the object dies.
    QPointer<KMorphManager> m_registeredWith;
};
