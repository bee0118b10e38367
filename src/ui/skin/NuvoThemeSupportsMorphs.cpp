/*
 * Runs and tracks animations of a widget's properties through the current control manager.
 * runMorph stores a property's settings in d->morphs under a morph name, and respondToMorphUpdate
 * and respondToMorphEnd look them up by that name to write the value into the widget or to run the
 * morph again. The flag d->morphing guards starting and stopping, so that the end of a morph
 * caused here doesn't restart it.
 */
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/NuvoThemeSupportsPrivate.h"

#include <QWidget>

// Animated properties of the widget. Their morphs belong to the control manager.

namespace {

bool runForward(KSkinUIControlMgr* controls, const QString& name, double startValue, int duration,
                QEasingCurve::Type easing)
{
    // A start value of 0.3 is forced onto the morph, which then runs on from there. With 0 or less
    // nothing is forced and the option asks for a run from the beginning.
    const bool fromBeginning = startValue <= 0;
    if (!fromBeginning)
        controls->forceMorphValue(name, startValue);
    return controls->runMorphForward(name, KMorphOption(duration, easing, fromBeginning));
}

} // namespace

bool NuvoThemeSupports::runMorph(const QString& property, int duration, QEasingCurve::Type easing,
                                 bool repaint, bool repeat, double startValue)
{
    if (property.isEmpty() || duration < 1)
        return false;
    // Has to come before stopMorph, because respondToMorphEnd would otherwise start a repeating
    // morph again while it is being replaced.
    const kuiutil::FlagTrigger morphing(&d->morphing);
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    if (!controls)
        return false;
    QString name = findRelatedMorphProperty(property);
    if (name.isEmpty())
        name = controls->relatedMorphName(this, property);
    // The manager is told of a name just once, when its entry is first stored.
    if (!d->morphs.contains(name)) {
        d->morphs.insert(name, {property, easing, startValue, duration, repaint, repeat});
        controls->addMorphProperty(name, KMorphSupport::LowerBound);
    }
    const Private::Morph& morph = d->morphs[name];
    if (controls->isMorphRunning(name))
        controls->stopMorph(name, false);
    return runForward(controls, name, morph.startValue, morph.duration, morph.easing);
}

// The map is keyed by morph name, so a property is found by going through the values. An empty
// result means that runMorph has stored no entry for it.
QString NuvoThemeSupports::findRelatedMorphProperty(const QString& property) const
{
    for (auto morph = d->morphs.cbegin(); morph != d->morphs.cend(); ++morph) {
        if (morph->property == property)
            return morph.key();
    }
    return QString();
}

bool NuvoThemeSupports::isMorphRunning(const QString& property) const
{
    const QString name = findRelatedMorphProperty(property);
    const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return controls && !name.isEmpty() && controls->isMorphRunning(name);
}

bool NuvoThemeSupports::stopMorph(const QString& property, bool toStart)
{
    const kuiutil::FlagTrigger morphing(&d->morphing);
    const QString name = findRelatedMorphProperty(property);
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return controls && !name.isEmpty() && controls->stopMorph(name, toStart);
}

void NuvoThemeSupports::respondToMorphUpdate(const QString& name) const
{
    const auto morph = d->morphs.constFind(name);
    QWidget* const widget = target();
    const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    if (morph == d->morphs.constEnd() || !widget || !controls)
        return;
    const QByteArray property = morph->property.toLatin1();
    const double value = controls->morphValue(name);
    // qFuzzyCompare doesn't work when one side is 0, so both sides are shifted by 1. An unchanged
    // value causes neither a property write nor a repaint.
    if (qFuzzyCompare(value + 1, widget->property(property).toDouble() + 1))
        return;
    // Copied first, because the property's setter can run code that changes d->morphs, after which
    // the iterator may no longer be valid.
    const bool repaint = morph->repaint;
    widget->setProperty(property, value);
    if (repaint)
        widget->repaint();
}

void NuvoThemeSupports::respondToMorphEnd(const QString& name) const
{
    const auto morph = d->morphs.constFind(name);
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    if (d->morphing || morph == d->morphs.constEnd() || !morph->repeat || !controls)
        return;
    // Setting the start value ends the morph again.
    const kuiutil::FlagTrigger morphing(&d->morphing);
    runForward(controls, name, morph->startValue, morph->duration, morph->easing);
}
