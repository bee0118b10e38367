/*
 * Declares the int version of the spin box template. The base class passes values as QVariant, and
 * the overrides turn them into int, step them, and convert them to and from text in the display
 * base.
 */
#pragma once

#include "ui/editors/SpinBoxOver.h"

// A field for a whole number.
class CORVANE_EXPORT NuvoIntegerSpinBox : public SpinBoxOver<int>
{
    Q_OBJECT
    Q_PROPERTY(int value READ value WRITE setValue USER true)
    Q_PROPERTY(int minimum READ minimum WRITE setMinimum)
    Q_PROPERTY(int maximum READ maximum WRITE setMaximum)
    Q_PROPERTY(int singleStep READ singleStep WRITE setSingleStep)
    Q_PROPERTY(int displayIntegerBase READ displayIntegerBase WRITE setDisplayIntegerBase)

public:
    explicit NuvoIntegerSpinBox(QWidget* parent = nullptr, bool createEditor = true,
                                NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);

    void setRange(int minimum, int maximum);
    // Raises the maximum as well if it is below the new minimum. setMaximum() lowers the minimum
    // in the same way.
    void setMinimum(int minimum);
    void setMaximum(int maximum);

    // Returns the base, from 2 to 36. Other values stand for 10.
    int displayIntegerBase() const { return m_base; }
    void setDisplayIntegerBase(int base);

    using SpinBoxOver::textFromValue;
    QString textFromValue(int value) const override;

public Q_SLOTS:
    void setValue(int value);

Q_SIGNALS:
    void valueChanged(int value);

protected:
    // Limits the result to what an int can hold, not to the minimum and maximum.
    QVariant variantStepped(const QVariant& value, int steps) const override;
    QVariant validateInputText(QString& text, QValidator::State& state) const override;
    void numericValueChanged(const QVariant& value) override;

private:
    int m_base = 10;
};
