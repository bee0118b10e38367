/*
 * Passes the group's settings on to the widgets that hold them, mostly the slider, and reads them
 * back from there. The value is different: value() answers from the group's own copy, while
 * setValue() goes to the slider first and relies on onValueChanged() afterwards. The slider is
 * used without a check, so it has to exist before its settings are read or changed. The line
 * editor and the spin box are optional, and the text settings test for them.
 */
#include "ui/controls/NuvoSlider.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSliderGroupPrivate.h"
#include "ui/editors/NuvoSpinEditor.h"

NuvoSlider* NuvoSliderGroup::getValueSlider() const
{
    return d->slider;
}

NuvoLabel* NuvoSliderGroup::getValueLabel() const
{
    return d->label;
}

NuvoLineEditor* NuvoSliderGroup::getValueEditor() const
{
    return d->editor;
}

NuvoSpinEditor* NuvoSliderGroup::getValueSpinBox() const
{
    // The spin box may belong to the caller. Its QPointer turns null when it is deleted, so
    // callers have to expect null even after a spin box was added.
    return d->spinBox;
}

NuvoPopupWidget* NuvoSliderGroup::getValuePopup() const
{
    return d->popup;
}

NuvoButton* NuvoSliderGroup::getValueMinusButton() const
{
    return d->minusButton;
}

NuvoButton* NuvoSliderGroup::getValuePlusButton() const
{
    return d->plusButton;
}

bool NuvoSliderGroup::showToolTip() const
{
    return d->showsToolTip;
}

// Value.

double NuvoSliderGroup::value() const
{
    return d->value;
}

void NuvoSliderGroup::setValue(int value)
{
    // The cast picks the overload for double. Without it, this function would call itself forever.
    setValue(double(value));
}

void NuvoSliderGroup::setValue(double value)
{
    // Differences from rounding count as no change: 0.1 + 0.2 against a stored 0.3 leaves about
    // 5.6e-17, and nothing is passed on. The difference is tested because qFuzzyCompare() doesn't
    // work when one of the values is 0.
    if (qFuzzyIsNull(value - d->value))
        return;
    // The stored value isn't written here. With blocked signals, the group calls its own slot, and
    // has to limit the value itself: in a range from 0 to 100, a value of 130 arrives there as
    // 100.
    d->slider->setValue(value);
    // The slider doesn't report the value while its signals are blocked.
    if (d->slider->signalsBlocked())
        onValueChanged(qBound(double(minimum()), value, double(maximum())));
}

double NuvoSliderGroup::percentageValue() const
{
    // The share comes from the slider and isn't computed from the group's stored value.
    return d->slider->percentageValue();
}

void NuvoSliderGroup::setPercentageValue(double share)
{
    d->slider->setPercentageValue(share);
}

int NuvoSliderGroup::minimum() const
{
    return d->slider->minimum();
}

void NuvoSliderGroup::setMinimum(int minimum)
{
    d->slider->setMinimum(minimum);
}

int NuvoSliderGroup::maximum() const
{
    return d->slider->maximum();
}

void NuvoSliderGroup::setMaximum(int maximum)
{
    d->slider->setMaximum(maximum);
}

int NuvoSliderGroup::baseRangeMinValue() const
{
    return d->slider->baseRangeMinValue();
}

void NuvoSliderGroup::setBaseRangeMinValue(int value)
{
    d->slider->setBaseRangeMinValue(value);
}

int NuvoSliderGroup::baseRangeMaxValue() const
{
    return d->slider->baseRangeMaxValue();
}

void NuvoSliderGroup::setBaseRangeMaxValue(int value)
{
    d->slider->setBaseRangeMaxValue(value);
}

// Look of the slider.

QString NuvoSliderGroup::themeClassName() const
{
    return d->slider->getThemeClassName();
}

void NuvoSliderGroup::setThemeClassName(const QString& themeClass)
{
    d->slider->applyThemeClass(themeClass);
}

int NuvoSliderGroup::borderRadius() const
{
    return d->slider->borderRadius();
}

void NuvoSliderGroup::setBorderRadius(int radius)
{
    d->slider->setBorderRadius(radius);
}

int NuvoSliderGroup::roundFlag() const
{
    return d->slider->roundFlag();
}

void NuvoSliderGroup::setRoundFlag(int flags)
{
    d->slider->setRoundFlag(flags);
}

int NuvoSliderGroup::thickness() const
{
    return d->slider->thickness();
}

void NuvoSliderGroup::setThickness(int thickness)
{
    d->slider->setThickness(thickness);
}

QSize NuvoSliderGroup::handleSize() const
{
    return d->slider->handleSize();
}

void NuvoSliderGroup::setHandleSize(const QSize& size)
{
    d->slider->setHandleSize(size);
}

bool NuvoSliderGroup::isClickingLocatable() const
{
    return d->slider->isClickingLocatable();
}

void NuvoSliderGroup::setClickingLocatable(bool locatable)
{
    d->slider->setClickingLocatable(locatable);
}

bool NuvoSliderGroup::isFullStrenchStyle() const
{
    return d->slider->isFullStrenchStyle();
}

void NuvoSliderGroup::setFullStrenchStyle(bool full)
{
    d->slider->setFullStrenchStyle(full);
}

int NuvoSliderGroup::spacing() const
{
    return d->layout->spacing();
}

void NuvoSliderGroup::setSpacing(int spacing)
{
    d->slider->getThemeSupports()->setSpacing(spacing);
    // The layout gets the spacing that the theme supports report after the change, not the
    // argument, so that both agree.
    d->setSpacing(d->slider->getThemeSupports()->spacing());
}

// Settings of the text field.

QString NuvoSliderGroup::autoPrefix() const
{
    // The line editor has priority if there is also a spin box. With neither, the prefix is empty.
    if (d->editor)
        return d->editor->autoPrefix();
    return d->spinBox ? d->spinBox->prefix() : QString();
}

void NuvoSliderGroup::setAutoPrefix(const QString& prefix)
{
    // Unlike the getter, this changes both fields if both exist, so they can't show different
    // prefixes after the call.
    if (d->editor)
        d->editor->setAutoPrefix(prefix);
    if (d->spinBox)
        d->spinBox->setPrefix(prefix);
}

QString NuvoSliderGroup::autoSuffix() const
{
    if (d->editor)
        return d->editor->autoSuffix();
    return d->spinBox ? d->spinBox->suffix() : QString();
}

void NuvoSliderGroup::setAutoSuffix(const QString& suffix)
{
    if (d->editor)
        d->editor->setAutoSuffix(suffix);
    if (d->spinBox)
        d->spinBox->setSuffix(suffix);
}

int NuvoSliderGroup::autoClearTimeout() const
{
    // Only the line editor knows a timeout. With just a spin box or no field at all, the result is
    // 0.
    return d->editor ? d->editor->autoClearTimeout() : 0;
}

void NuvoSliderGroup::setAutoClearTimeout(int seconds)
{
    // Without a line editor the call is dropped, not stored for later, so the editor has to be
    // added first. The same holds for the setters below.
    if (d->editor)
        d->editor->setAutoClearTimeout(seconds);
}

bool NuvoSliderGroup::isAutoSelectAll() const
{
    return d->editor && d->editor->isAutoSelectAll();
}

void NuvoSliderGroup::setAutoSelectAll(bool selectAll)
{
    if (d->editor)
        d->editor->setAutoSelectAll(selectAll);
}

bool NuvoSliderGroup::isAllowPrefixHideWhenFocus() const
{
    return d->editor && d->editor->isAllowPrefixHideWhenFocus();
}

void NuvoSliderGroup::setAllowPrefixHideWhenFocus(bool allow)
{
    if (d->editor)
        d->editor->setAllowPrefixHideWhenFocus(allow);
}

bool NuvoSliderGroup::isAllowSuffixHideWhenFocus() const
{
    return d->editor && d->editor->isAllowSuffixHideWhenFocus();
}

void NuvoSliderGroup::setAllowSuffixHideWhenFocus(bool allow)
{
    if (d->editor)
        d->editor->setAllowSuffixHideWhenFocus(allow);
}
