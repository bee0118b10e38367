#pragma once

#include <QVariantAnimation>

#include <functional>
#include <map>
#include <memory>

class KMorphSupport;

// A morph's clock and curve. Its value is read by polling, so that all morphs of a target repaint it once.
class KMorphAnimation : public QVariantAnimation
{
public:
    explicit KMorphAnimation(const QString& name);

    const QString& name() const { return m_name; }
    // The next run begins there, and tells nobody of an earlier point; -1 for where the direction begins.
    void setFirstTime(int milliseconds) { m_firstTime = milliseconds; }

protected:
    void updateCurrentValue(const QVariant&) override {}
    void updateState(State newState, State oldState) override;

private:
    QString m_name;
    int m_firstTime = -1;
};

struct MorphEntry
{
    double value = 0.0;  // the last known value
    bool locked = false; // sampling and stopping leave the value alone
    std::unique_ptr<KMorphAnimation> animation;
    std::function<void()> finished;

    bool isRunning() const { return animation->state() == QAbstractAnimation::Running; }
    // False when the value is the stored one already, or locked.
    bool store(double newValue);
};

// The morphs of one target, owned by the manager.
class KMorphCollection : public QObject
{
    Q_OBJECT

public:
    KMorphCollection(KMorphSupport* target, QObject* parent);
    ~KMorphCollection() override;

    bool add(const QString& name, double initialValue);
    bool remove(const QString& name);
    // Stops the animation without taking over its value.
    void stopKeepingValue(const QString& name);
    // Stops every morph, each with its end signal.
    void clear();
    // For a target that is being destroyed: nobody is told any more.
    void abandon();

    // Null when there is no such morph.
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
