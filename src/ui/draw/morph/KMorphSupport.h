#pragma once

#include "platform/Export.h"
#include "ui/draw/morph/KMorphOption.h"

#include <QPointer>
#include <QStringList>

class KMorphManager;

// An object that animates its look with named morphs, whose values run from 0 to 1 or back. Read the values
// in updateForMorphing() and repaint. Without a manager, no morph runs and all are finished.
class CORVANE_EXPORT KMorphSupport
{
public:
    enum BoundType { UpperBound, MiddleBound, LowerBound };

    KMorphSupport() = default;
    KMorphSupport(const KMorphSupport&) = delete;
    KMorphSupport& operator=(const KMorphSupport&) = delete;
    virtual ~KMorphSupport();

    // Adds a morph. Its name must be unique within this object.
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
    // Called on every tick with the names of all running morphs, and with one name when a morph starts or
    // ends.
    virtual void updateForMorphing(const QStringList& names);
    virtual void morphStartEvent(const QString& name, bool forward);
    virtual void morphEndEvent(const QString& name, bool forward);

private:
    // The manager of this object's morphs, which is notified when this object is deleted.
    QPointer<KMorphManager> m_registeredWith;
};
