#pragma once

#include "ui/editors/NuvoSpinEditor.h"

// The base of number fields for the type Number.
template<typename Number>
class SpinBoxOver : public NuvoSpinEditor
{
public:
    Number value() const { return _value().template value<Number>(); }
    Number minimum() const { return _minimum().template value<Number>(); }
    Number maximum() const { return _maximum().template value<Number>(); }
    Number singleStep() const { return _singleStep().template value<Number>(); }
    void setSingleStep(Number step) { _setSingleStep(QVariant::fromValue(step)); }

    // Sets a value that Undo doesn't revert.
    void setInitialValue(Number value)
    {
        const bool recorded = recordHistory();
        setRecordHistory(false);
        store(value, true);
        setRecordHistory(recorded);
    }
    bool checkValueWithinRange(Number minimum, Number maximum) const
    {
        return minimum <= value() && value() <= maximum;
    }
    virtual Number valueFromText(const QString& text) const
    {
        return variantFromText(text).template value<Number>();
    }
    virtual QString textFromValue(Number value) const = 0;

protected:
    using NuvoSpinEditor::NuvoSpinEditor;

    void store(Number value, bool sync)
    {
        bool changed = false;
        _setValue(QVariant::fromValue(value), changed, sync);
        if (changed)
            numericValueChanged(_value());
    }
    void storeRange(Number minimum, Number maximum, bool sync)
    {
        bool changed = false;
        _setRange(QVariant::fromValue(minimum), QVariant::fromValue(maximum), changed, sync);
        if (changed)
            numericValueChanged(_value());
    }
    // Returns the text with group separators if they are enabled.
    QString grouped(QString text) const
    {
        if (!isGroupSeparatorShown())
            text.remove(locale().groupSeparator());
        return text;
    }

    int valueCompare(const QVariant& one, const QVariant& other) const override
    {
        const Number first = one.template value<Number>();
        const Number second = other.template value<Number>();
        return first < second ? -1 : int(first > second);
    }
    int valueCompareWithZero(const QVariant& value) const override
    {
        return valueCompare(value, QVariant::fromValue(Number(0)));
    }
    QVariant variantBound(const QVariant& minimum, const QVariant& value,
                          const QVariant& maximum) const override
    {
        if (valueCompare(value, minimum) <= 0)
            return minimum;
        return valueCompare(value, maximum) >= 0 ? maximum : value;
    }
    QString textFromValue(const QVariant& value) const override
    {
        return textFromValue(value.template value<Number>());
    }
};
