/*
 * Keeps the named morphs of one target and turns the state changes of their animations into
 * morphStarted() and morphEnded(). An animation supplies time and curve, while the entry holds the
 * value that counts at rest. It takes over the animation's value when a run ends, unless it is
 * locked. Stopping an animation runs callbacks at once, and these may remove morphs or delete the
 * collection, so the code then checks a QPointer and goes by name instead of using old pointers.
 */
#include "ui/draw/morph/KMorphCollection.h"

#include <QPointer>

#include <algorithm>

KMorphAnimation::KMorphAnimation(const QString& name)
    : m_name(name)
{
    setStartValue(0.0f);
    setEndValue(1.0f);
    setCurrentTime(0);
}

void KMorphAnimation::updateState(State newState, State oldState)
{
    QVariantAnimation::updateState(newState, oldState);
    // The first time is cleared before the jump, so it applies to a single run. The jump comes
    // before stateChanged(), so receivers already see the new time.
    if (newState == Running && m_firstTime >= 0)
        setCurrentTime(std::exchange(m_firstTime, -1));
}

bool MorphEntry::store(double newValue)
{
    // 2 is added because qFuzzyCompare() doesn't work near zero.
    if (locked || qFuzzyCompare(value + 2.0, newValue + 2.0))
        return false;
    value = newValue;
    return true;
}

KMorphCollection::KMorphCollection(KMorphSupport* target, QObject* parent)
    : QObject(parent)
    , m_target(target)
{}

KMorphCollection::~KMorphCollection()
{
    abandon();
}

bool KMorphCollection::add(const QString& name, double initialValue)
{
    const auto [place, isNew] = m_entries.try_emplace(name);
    // An existing morph keeps its value and its animation.
    if (!isNew)
        return false;
    place->second.value = initialValue;
    place->second.animation = std::make_unique<KMorphAnimation>(name);
    connect(place->second.animation.get(), &QAbstractAnimation::stateChanged, this,
            &KMorphCollection::onAnimationStateChanged);
    return true;
}

bool KMorphCollection::remove(const QString& name)
{
    MorphEntry* entry = find(name);
    if (!entry)
        return false;
    const QPointer<KMorphCollection> alive(this);
    entry->animation->stop();
    // erase() goes by name and does nothing if a callback has already removed the morph.
    if (alive)
        m_entries.erase(name);
    return true;
}

void KMorphCollection::stopKeepingValue(const QString& name)
{
    // Without the lock, onAnimationStateChanged() would overwrite the stored value: a morph set to
    // 1 but stopped at 0.4 would stay at 0.4. The morph must exist.
    find(name)->locked = true;
    const QPointer<KMorphCollection> alive(this);
    find(name)->animation->stop();
    // The receivers of the signal may remove the morph.
    if (MorphEntry* entry = alive ? find(name) : nullptr)
        entry->locked = false;
}

void KMorphCollection::clear()
{
    const QPointer<KMorphCollection> alive(this);
    // Begins again at the first entry each time, because callbacks may change the map. The name is
    // copied, because remove() erases the key it comes from.
    while (alive && !m_entries.empty())
        remove(QString(m_entries.begin()->first));
}

void KMorphCollection::abandon()
{
    blockSignals(true);
    // The destructor of a running animation emits stateChanged(), which must not reach this object
    // any more.
    for (auto& [name, entry] : m_entries)
        entry.animation->disconnect(this);
    m_entries.clear();
}

MorphEntry* KMorphCollection::find(const QString& name)
{
    const auto place = m_entries.find(name);
    return place == m_entries.end() ? nullptr : &place->second;
}

QStringList KMorphCollection::runningNames() const
{
    QStringList names;
    for (const auto& [name, entry] : m_entries) {
        if (entry.isRunning())
            names << name;
    }
    return names;
}

bool KMorphCollection::isAnyRunning() const
{
    return std::any_of(m_entries.begin(), m_entries.end(),
                       [](const auto& entry) { return entry.second.isRunning(); });
}

void KMorphCollection::onAnimationStateChanged(QAbstractAnimation::State newState,
                                               QAbstractAnimation::State oldState)
{
    const auto* animation = static_cast<KMorphAnimation*>(sender());
    const QString name = animation->name();
    const QAbstractAnimation::Direction direction = animation->direction();

    if (newState == QAbstractAnimation::Running && oldState == QAbstractAnimation::Stopped) {
        Q_EMIT morphStarted(name, direction, m_target);
        return;
    }
    // Pausing, or stopping while paused, causes no notification.
    if (newState != QAbstractAnimation::Stopped || oldState != QAbstractAnimation::Running)
        return;

    const QPointer<KMorphCollection> alive(this);
    // The value is stored first, so that the callback and the receivers of morphEnded() read the
    // final one.
    if (MorphEntry* entry = find(name)) {
        if (!entry->locked)
            entry->value = animation->currentValue().toDouble();
        // Copied, because the callback may remove the morph and itself.
        if (const auto finished = entry->finished)
            finished();
    }
    if (alive)
        Q_EMIT morphEnded(name, direction, m_target);
}

#include "moc_KMorphCollection.cpp"
