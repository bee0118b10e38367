#pragma once

#include <QVariantAnimation>

#include <functional>
#include <map>
#include <memory>

class KMorphSupport;

// The time and curve of a morph, which is an animation of a widget's look. The manager reads the value on
// each tick, so that all morphs of a target cause only one repaint.
class KMorphAnimation : public QVariantAnimation
{
public:
    explicit KMorphAnimation(const QString& name);

    const QString& name() const { return m_name; }
    // Sets the time at which the next run begins. Earlier points in time cause no notifications. If it is -1,
    // the run begins at the start of its direction.
    void setFirstTime(int milliseconds) { m_firstTime = milliseconds; }

protected:
    void updateCurrentValue(const QVariant&) override {}
    void updateState(State newState, State oldState) override;

private:
    QString m_name;
    int m_firstTime = -1;
};

// A morph with its value.
struct MorphEntry
{
    double value = 0.0;  // the last known value
    bool locked = false; // whether value stays the same while the animation runs or stops
    std::unique_ptr<KMorphAnimation> animation;
    std::function<void()> finished;

    bool isRunning() const { return animation->state() == QAbstractAnimation::Running; }
    // Stores the value. Returns false if it is locked or hasn't changed.
    bool store(double newValue);
};

// The morphs of one target. Owned by the manager.
class KMorphCollection : public QObject
{
    Q_OBJECT

public:
    KMorphCollection(KMorphSupport* target, QObject* parent);
    ~KMorphCollection() override;

    bool add(const QString& name, double initialValue);
    bool remove(const QString& name);
    // Stops the animation and leaves the stored value unchanged.
    void stopKeepingValue(const QString& name);
    // Stops all morphs and emits morphEnded() for each.
    void clear();
    // Stops all morphs without notifications, because the target is being deleted.
    void abandon();

    // Returns the morph, or null if there is none of that name.
    MorphEntry* find(const QString& name);
    QStringList runningNames() const;
    bool isAnyRunning() const;

Q_SIGNALS:
    void morphStarted(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);
    void morphEnded(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);

private Q_SLOTS:
    void onAnimationStateChanged(QAbstractAnimation::State newState, QAbstractAnimation::State oldState);

private:
    KMorphSupport* m_target;
    std::map<QString, MorphEntry> m_entries;
};
