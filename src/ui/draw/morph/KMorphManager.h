#pragma once

#include "platform/Export.h"

#include <QAbstractAnimation>
#include <QEasingCurve>
#include <QObject>

#include <functional>
#include <memory>

class KMorphSupport;

// Runs all morphs of a program with one timer, which is only active while a morph runs. The program creates
// the manager as a child of its application object, before any widget. A morph is identified by its name and
// target. If the morph doesn't exist, functions return their failure value.
class CORVANE_EXPORT KMorphManager : public QObject
{
    Q_OBJECT

public:
    enum Direction { Forward, Backward };
    enum UpdateSampleType { PreciseSample, CoarseSample };

    explicit KMorphManager(QObject* parent = nullptr);
    ~KMorphManager() override;

    // Returns the program's manager, or null if it hasn't been created yet.
    static KMorphManager* ofApplication();

    bool addMorphProperty(const QString& name, KMorphSupport* target, double initialValue);
    bool removeMorphProperty(const QString& name, KMorphSupport* target);
    bool removeMorphTarget(KMorphSupport* target);

    bool runMorph(const QString& name, KMorphSupport* target, int duration, QEasingCurve::Type easing,
                  Direction direction, bool restart, std::function<void()> finished = {});
    bool stopMorph(const QString& name, KMorphSupport* target, bool toStart);
    void stopAllMorphs();

    bool forceMorphValue(const QString& name, double value, KMorphSupport* target);
    void forceMorphProgress(const QString& name, double progress, KMorphSupport* target);

    double morphValue(const QString& name, const KMorphSupport* target) const;
    int morphTime(const QString& name, const KMorphSupport* target) const;
    int morphDirection(const QString& name, const KMorphSupport* target) const;
    bool isMorphRunning(const QString& name, const KMorphSupport* target) const;

    void setUpdateInterval(int milliseconds);
    int updateIterval() const;
    void setUpdateSampleType(UpdateSampleType type);
    UpdateSampleType updateSampleType() const;
    // Returns the time between the last two updates in milliseconds, or 0 if no morph runs.
    int timeSinceLastUpdate() const;

protected Q_SLOTS:
    void onUpdate();
    void onMorphStarted(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);
    void onMorphEnded(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);

private:
    friend class KMorphSupport;
    // Removes the morphs of a target that is being deleted.
    void forgetTarget(KMorphSupport* target);

    struct Private;
    std::unique_ptr<Private> d;
};
