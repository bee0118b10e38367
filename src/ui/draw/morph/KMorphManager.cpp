/*
 * Drives the morphs of all registered targets with one timer. A target gets a KMorphCollection
 * with its first morph, and the collection's signals lead back here: a start switches on the timer
 * and the clock, and an end switches them off if nothing else runs. On each tick, a target with
 * running morphs gets one updateForMorphing() call with their names and can read the values
 * through morphValue(). Callbacks may start, remove or delete nearly anything, so the code looks
 * up targets and morphs again after calling them.
 */
#include "ui/draw/morph/KMorphManager.h"

#include "ui/draw/morph/KMorphCollection.h"
#include "ui/draw/morph/KMorphSupport.h"

#include <QElapsedTimer>
#include <QTimer>

#include <algorithm>
#include <map>

namespace {

constexpr int DefaultInterval = 20;
// Lower limit for setUpdateInterval(), in milliseconds like the default.
constexpr int ShortestInterval = 10;

// Returns the value at the start of a run in this direction if toStart is set, otherwise the value at its
// end.
double boundOf(QAbstractAnimation::Direction direction, bool toStart)
{
    // Forward runs go from 0 to 1, backward runs from 1 to 0. For the end of a forward run both
    // sides are false, so they are equal and give 1. For the end of a backward run they differ and
    // give 0.
    return toStart == (direction == QAbstractAnimation::Backward) ? 1.0 : 0.0;
}

} // namespace

struct KMorphManager::Private
{
    QTimer timer;
    QElapsedTimer elapsed; // valid while morphs run
    // Both times are in milliseconds, and lastUpdate counts from the start of the clock.
    int sinceLastUpdate = 0;
    qint64 lastUpdate = 0;
    // The collections are children of the manager. Removed ones are deleted with deleteLater(), so
    // that a collection can be dropped while one of its signals is still being handled.
    std::map<const KMorphSupport*, KMorphCollection*> collections;

    // Only compares the address, so it can also be asked about a target that has been deleted
    // since.
    KMorphCollection* collection(const KMorphSupport* target) const
    {
        const auto place = collections.find(target);
        return place == collections.end() ? nullptr : place->second;
    }

    MorphEntry* find(const QString& name, const KMorphSupport* target) const
    {
        KMorphCollection* found = collection(target);
        return found ? found->find(name) : nullptr;
    }

    void updateTimingParams()
    {
        // The clock has no meaningful time while nothing runs, for example when a value is forced
        // on a resting morph. With updates at 20 and 45 ms, the second one sets sinceLastUpdate to
        // 25.
        const qint64 now = elapsed.isValid() ? elapsed.elapsed() : 0;
        sinceLastUpdate = int(now - lastUpdate);
        lastUpdate = now;
    }

    // Must go with each restart of the clock. An old lastUpdate would make the next difference
    // negative.
    void resetTiming()
    {
        sinceLastUpdate = 0;
        lastUpdate = 0;
    }

    // Stops the timer if no morph runs. Doesn't count them, because callbacks may start, remove or delete any
    // morph.
    void stopWhenIdle()
    {
        if (std::any_of(collections.begin(), collections.end(),
                        [](const auto& entry) { return entry.second->isAnyRunning(); }))
            return;
        timer.stop();
        elapsed.invalidate();
        resetTiming();
    }
};

KMorphManager::KMorphManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->timer.setTimerType(Qt::PreciseTimer);
    d->timer.setInterval(DefaultInterval);
    connect(&d->timer, &QTimer::timeout, this, &KMorphManager::onUpdate);
}

KMorphManager* KMorphManager::ofApplication()
{
    // Searches until a manager is found among the application's descendants, then keeps it. The
    // QPointer becomes null when that manager is deleted, so the next call searches again.
    static QPointer<KMorphManager> known;
    if (!known && QCoreApplication::instance())
        known = QCoreApplication::instance()->findChild<KMorphManager*>();
    return known;
}

KMorphManager::~KMorphManager()
{
    // The collections are deleted later, by the QObject destructor, when `d` no longer exists.
    // Their animations must not report an end to the manager by then.
    for (const auto& [target, collection] : d->collections)
        collection->abandon();
}

bool KMorphManager::addMorphProperty(const QString& name, KMorphSupport* target, double initialValue)
{
    if (name.isEmpty() || !target)
        return false;
    KMorphCollection*& collection = d->collections[target];
    // The signals are connected once for each collection, however many morphs it gets. The
    // collection stays registered even after its last morph is removed.
    if (!collection) {
        collection = new KMorphCollection(target, this);
        target->m_registeredWith = this;
        connect(collection, &KMorphCollection::morphStarted, this, &KMorphManager::onMorphStarted);
        connect(collection, &KMorphCollection::morphEnded, this, &KMorphManager::onMorphEnded);
    }
    return collection->add(name, initialValue);
}

bool KMorphManager::removeMorphProperty(const QString& name, KMorphSupport* target)
{
    KMorphCollection* collection = d->collection(target);
    return collection && collection->remove(name);
}

bool KMorphManager::removeMorphTarget(KMorphSupport* target)
{
    KMorphCollection* collection = d->collection(target);
    if (!collection)
        return false;
    // Must come before erase(), because onMorphEnded() only notifies targets that are still
    // registered.
    collection->clear();
    // Callbacks of clear() may have removed the target already.
    if (d->collections.erase(target) > 0)
        collection->deleteLater();
    return true;
}

// In contrast to removeMorphTarget(), doesn't call the target. No morphEnded() arrives that could
// stop the timer, so this is done here.
void KMorphManager::forgetTarget(KMorphSupport* target)
{
    KMorphCollection* collection = d->collection(target);
    if (!collection)
        return;
    collection->abandon();
    collection->deleteLater();
    d->collections.erase(target);
    d->stopWhenIdle();
}

// With restart, a current run ends with its notifications and the new one begins at the start of
// its direction. Without it, the morph continues from its current value, and the callback of an
// interrupted run is replaced without being called. Returns false if the morph doesn't exist or a
// callback has removed it.
bool KMorphManager::runMorph(const QString& name, KMorphSupport* target, int duration,
                             QEasingCurve::Type easing, Direction direction, bool restart,
                             std::function<void()> finished)
{
    MorphEntry* entry = d->find(name, target);
    if (!entry)
        return false;
    if (restart && entry->animation->state() != QAbstractAnimation::Stopped) {
        entry->animation->stop();
        // The callback of the previous run may have removed the morph.
        entry = d->find(name, target);
        if (!entry)
            return false;
    }
    // Read before the duration changes, because that makes the animation compute its value again.
    const double value = morphValue(name, target);

    KMorphAnimation* animation = entry->animation.get();
    {
        // The new direction or duration could end a running animation. No callback must notice the stop.
        const QSignalBlocker quiet(animation);
        animation->stop();
    }
    entry->finished = std::move(finished);
    animation->setEasingCurve(QEasingCurve(easing));
    animation->setDirection(direction == Backward ? QAbstractAnimation::Backward
                                                  : QAbstractAnimation::Forward);
    animation->setDuration(duration);
    if (!restart)
        animation->setFirstTime(int(value * duration));
    // The entry owns the animation, so Qt must not delete it at the end.
    animation->start(QAbstractAnimation::KeepWhenStopped);
    return true;
}

bool KMorphManager::stopMorph(const QString& name, KMorphSupport* target, bool toStart)
{
    MorphEntry* entry = d->find(name, target);
    if (!entry)
        return false;
    const QAbstractAnimation::Direction direction = entry->animation->direction();
    // Stored before the stop, so that the notifications already show the final value. A running
    // morph reports its end even if the value is the same. A resting one reports it only after a
    // change, and without calling its `finished` callback.
    const bool changed = entry->store(boundOf(direction, toStart));
    if (entry->animation->state() != QAbstractAnimation::Stopped)
        d->collection(target)->stopKeepingValue(name);
    else if (changed)
        Q_EMIT d->collection(target)->morphEnded(name, direction, target);
    return true;
}

void KMorphManager::stopAllMorphs()
{
    // Copied, because callbacks may remove morphs and targets.
    const auto collections = d->collections;
    for (const auto& [target, collection] : collections) {
        const QPointer<KMorphCollection> alive(collection);
        // The names are a copy, so callbacks may change the collection during the loop. Each morph
        // is looked up again because an earlier one may have removed it.
        for (const QString& name : collection->runningNames()) {
            MorphEntry* entry = alive ? alive->find(name) : nullptr;
            if (!entry)
                continue;
            entry->store(boundOf(entry->animation->direction(), false));
            collection->stopKeepingValue(name);
        }
    }
}

// The result only tells whether the morph exists. If the value equals the stored one, nothing is
// stopped or reported. The value isn't limited to the range from 0 to 1.
bool KMorphManager::forceMorphValue(const QString& name, double value, KMorphSupport* target)
{
    MorphEntry* entry = d->find(name, target);
    if (!entry)
        return false;
    if (!entry->store(value))
        return true;
    if (entry->animation->state() != QAbstractAnimation::Stopped)
        d->collection(target)->stopKeepingValue(name);
    else
        Q_EMIT d->collection(target)->morphEnded(name, entry->animation->direction(), target);
    return true;
}

// Moves the time, not the stored value, so a resting morph still returns its old value. Progress
// 0.5 of 200 ms is 100 ms. It counts from time 0 in both directions, so 1 is the start of a
// backward run.
void KMorphManager::forceMorphProgress(const QString& name, double progress, KMorphSupport* target)
{
    if (MorphEntry* entry = d->find(name, target))
        entry->animation->setCurrentTime(int(entry->animation->duration() * qBound(0.0, progress, 1.0)));
}

double KMorphManager::morphValue(const QString& name, const KMorphSupport* target) const
{
    MorphEntry* entry = d->find(name, target);
    // Without a morph, the target looks as it does after a finished forward run.
    if (!entry)
        return 1.0;
    if (!entry->isRunning())
        return entry->value;
    const double value = entry->animation->currentValue().toDouble();
    // Keeps the last value seen, which is returned once the animation no longer runs.
    if (!entry->locked)
        entry->value = value;
    return value;
}

// In milliseconds. Counts down during a backward run and is 0 for an unknown morph.
int KMorphManager::morphTime(const QString& name, const KMorphSupport* target) const
{
    const MorphEntry* entry = d->find(name, target);
    return entry ? entry->animation->currentTime() : 0;
}

// Returns -1 for an unknown morph. One that has never run reports Forward, the default of an
// animation.
int KMorphManager::morphDirection(const QString& name, const KMorphSupport* target) const
{
    const MorphEntry* entry = d->find(name, target);
    if (!entry)
        return -1;
    return entry->animation->direction() == QAbstractAnimation::Backward ? Backward : Forward;
}

bool KMorphManager::isMorphRunning(const QString& name, const KMorphSupport* target) const
{
    const MorphEntry* entry = d->find(name, target);
    return entry && entry->isRunning();
}

void KMorphManager::setUpdateInterval(int milliseconds)
{
    // An interval of 0 would make the timer fire whenever the event loop is idle.
    d->timer.setInterval(qMax(milliseconds, ShortestInterval));
}

int KMorphManager::updateIterval() const
{
    return d->timer.interval();
}

void KMorphManager::setUpdateSampleType(UpdateSampleType type)
{
    d->timer.setTimerType(type == PreciseSample ? Qt::PreciseTimer : Qt::CoarseTimer);
}

KMorphManager::UpdateSampleType KMorphManager::updateSampleType() const
{
    return d->timer.timerType() == Qt::PreciseTimer ? PreciseSample : CoarseSample;
}

// During updateForMorphing(), this is the time since the previous update of any target. It is 0
// while nothing runs.
int KMorphManager::timeSinceLastUpdate() const
{
    return d->sinceLastUpdate;
}

void KMorphManager::onUpdate()
{
    if (!d->elapsed.isValid())
        return;
    d->updateTimingParams();
    // Copied, because an update may add or remove targets, including this one.
    const auto collections = d->collections;
    for (const auto& [target, collection] : collections) {
        // Skips targets that an earlier update has removed. Comparing the collection also detects
        // a new target at the address of a deleted one.
        if (d->collection(target) != collection)
            continue;
        const QStringList names = collection->runningNames();
        if (!names.isEmpty())
            const_cast<KMorphSupport*>(target)->updateForMorphing(names);
    }
    d->stopWhenIdle();
}

void KMorphManager::onMorphStarted(const QString& name, QAbstractAnimation::Direction direction,
                                   KMorphSupport* target)
{
    if (!d->timer.isActive())
        d->timer.start();
    // Only the first morph starts the clock. Later ones join it, so the time between updates stays
    // continuous.
    if (!d->elapsed.isValid()) {
        d->elapsed.start();
        d->resetTiming();
    }
    target->morphStartEvent(name, direction == QAbstractAnimation::Forward);
    // The start event may have removed the morph or deleted the target, so `target` is only used
    // again if the morph is still found.
    if (d->find(name, target)) {
        d->updateTimingParams();
        target->updateForMorphing({name});
    }
}

void KMorphManager::onMorphEnded(const QString& name, QAbstractAnimation::Direction direction,
                                 KMorphSupport* target)
{
    // The target gets a last update with the final value before the end event. A morph removed by
    // its own callback skips the update but still gets the event.
    if (d->find(name, target)) {
        d->updateTimingParams();
        target->updateForMorphing({name});
    }
    // The update may have removed or deleted the target.
    if (d->collection(target))
        target->morphEndEvent(name, direction == QAbstractAnimation::Forward);
    // Checked last, because the callbacks may have started another morph that needs the timer.
    d->stopWhenIdle();
}

#include "moc_KMorphManager.cpp"
