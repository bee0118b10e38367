/*
 * Passes an object's morph calls on to the manager that relativeMorphManager() returns, with the
 * object itself as the target, since a morph is identified by name and target. The manager is
 * asked for anew in each of these calls, and a null one makes the call fail or return a fixed
 * value. Convenience overloads turn a bound or a bare duration into the full form first. The
 * manager reports back through the three virtual functions at the end, which do nothing by
 * default.
 */
#include "ui/draw/morph/KMorphSupport.h"

#include "ui/draw/morph/KMorphManager.h"

namespace {

// Bounds need this translation because their enumerators don't match their values: UpperBound is 0
// as an integer but stands for 1.0, and LowerBound is 2 but falls to the default case, 0.0.
double valueOf(KMorphSupport::BoundType bound)
{
    switch (bound) {
    case KMorphSupport::UpperBound:
        return 1.0;
    case KMorphSupport::MiddleBound:
        return 0.5;
    default:
        return 0.0;
    }
}

} // namespace

KMorphSupport::~KMorphSupport()
{
    // Uses the stored pointer because relativeMorphManager() is pure virtual here and the derived
    // part is already gone. The QPointer is null if the manager was deleted first.
    if (m_registeredWith)
        m_registeredWith->forgetTarget(this);
}

bool KMorphSupport::addMorphProperty(const QString& name, double initialValue)
{
    KMorphManager* manager = relativeMorphManager();
    // Without a manager, the morph isn't remembered for later, so the caller has to add it again
    // once there is one.
    return manager && manager->addMorphProperty(name, this, initialValue);
}

bool KMorphSupport::addMorphProperty(const QString& name, BoundType bound)
{
    return addMorphProperty(name, valueOf(bound));
}

bool KMorphSupport::removeMorphProperty(const QString& name)
{
    KMorphManager* manager = relativeMorphManager();
    return manager && manager->removeMorphProperty(name, this);
}

bool KMorphSupport::runMorphForward(const QString& name, const KMorphOption& option)
{
    KMorphManager* manager = relativeMorphManager();
    // The callback is passed by value, so the option may be a temporary, as in the overload that
    // takes a duration.
    return manager && manager->runMorph(name, this, option.duration, option.easing, KMorphManager::Forward,
                                        option.restart, option.finished);
}

bool KMorphSupport::runMorphBackward(const QString& name, const KMorphOption& option)
{
    KMorphManager* manager = relativeMorphManager();
    return manager && manager->runMorph(name, this, option.duration, option.easing, KMorphManager::Backward,
                                        option.restart, option.finished);
}

bool KMorphSupport::runMorphForward(const QString& name, int duration)
{
    // A duration of 200 becomes a linear run of 200 ms that starts from the beginning, even if the
    // morph is halfway, and calls nothing when it stops.
    return runMorphForward(name, KMorphOption(duration, QEasingCurve::Linear, true));
}

bool KMorphSupport::runMorphBackward(const QString& name, int duration)
{
    return runMorphBackward(name, KMorphOption(duration, QEasingCurve::Linear, true));
}

bool KMorphSupport::stopMorph(const QString& name, bool toStart)
{
    KMorphManager* manager = relativeMorphManager();
    return manager && manager->stopMorph(name, this, toStart);
}

bool KMorphSupport::forceMorphValue(const QString& name, double value)
{
    KMorphManager* manager = relativeMorphManager();
    return manager && manager->forceMorphValue(name, value, this);
}

bool KMorphSupport::forceMorphValue(const QString& name, BoundType bound)
{
    return forceMorphValue(name, valueOf(bound));
}

void KMorphSupport::forceMorphProgress(const QString& name, double progress)
{
    if (KMorphManager* manager = relativeMorphManager())
        manager->forceMorphProgress(name, progress, this);
}

bool KMorphSupport::isMorphRunning(const QString& name) const
{
    const KMorphManager* manager = relativeMorphManager();
    return manager && manager->isMorphRunning(name, this);
}

int KMorphSupport::morphDirection(const QString& name) const
{
    const KMorphManager* manager = relativeMorphManager();
    // The 0 returned without a manager equals KMorphManager::Forward, so the result alone doesn't
    // show that a morph exists.
    return manager ? manager->morphDirection(name, this) : 0;
}

double KMorphSupport::morphTime(const QString& name) const
{
    const KMorphManager* manager = relativeMorphManager();
    return manager ? manager->morphTime(name, this) : 0.0;
}

double KMorphSupport::morphValue(const QString& name) const
{
    const KMorphManager* manager = relativeMorphManager();
    // 1.0 is the value of UpperBound, so an object without a manager is drawn as after a complete
    // forward run.
    return manager ? manager->morphValue(name, this) : 1.0;
}

void KMorphSupport::updateForMorphing(const QStringList&) {}

void KMorphSupport::morphStartEvent(const QString&, bool) {}

void KMorphSupport::morphEndEvent(const QString&, bool) {}
