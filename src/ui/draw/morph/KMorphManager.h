#pragma once

#include "platform/Export.h"

#include <QAbstractAnimation>
#include <QEasingCurve>
#include <QObject>

#include <functional>
#include <memory>

class KMorphSupport;

// Drives every morph of the program with one timer, which runs only while a morph does. The program creates
// it as a child of its application object, before any widget. A morph is known by its name and its target;
// every operation answers with its failure value when there is no such morph.
class CORVANE_EXPORT KMorphManager : public QObject
{
    Q_OBJECT

public:
    enum Direction { Forward, Backward };
    enum UpdateSampleType { PreciseSample, CoarseSample };

    explicit KMorphManager(QObject* parent = nullptr);
    ~KMorphManager() override;

    // The one that the program has created; null before that.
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
    // Milliseconds between the last two updates, 0 while nothing runs.
    int timeSinceLastUpdate() const;

protected Q_SLOTS:
    void onUpdate();
    void onMorphStarted(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);
    void onMorphEnded(const QString& name, QAbstractAnimation::Direction direction, KMorphSupport* target);

private:
    friend class KMorphSupport;
    // The target is being destroyed.
    void forgetTarget(KMorphSupport* target);

    struct Private;
    std::unique_ptr<Private> d;
};
