/*
 * Converts between int values, the variants of the base class and the text in the field. Public
 * setters hand values and ranges to the base class, which keeps them. Typed text comes back
 * through validateInputText(), and textFromValue() writes a value in the current base.
 */
#include "ui/editors/NuvoIntegerSpinBox.h"

#include "ui/gestures/NuvoGestureSupport.h"

#include <limits>

NuvoIntegerSpinBox::NuvoIntegerSpinBox(QWidget* parent, bool createEditor,
                                       NuvoThemeSupports::SizeType sizeType)
    : SpinBoxOver(parent, createEditor, sizeType)
{
    setInputMethodHints(Qt::ImhDigitsOnly);
    setSingleStep(1);
    storeRange(0, 99, false);
    setInitialValue(0);
    NuvoGestureSupport::grabGesture(this, Qt::TapAndHoldGesture);
}

void NuvoIntegerSpinBox::setValue(int value)
{
    store(value, true);
}

void NuvoIntegerSpinBox::setRange(int minimum, int maximum)
{
    storeRange(minimum, maximum, true);
}

void NuvoIntegerSpinBox::setMinimum(int minimum)
{
    // A minimum above the maximum takes the maximum along: 120 on a range of 0 to 99 gives 120 to
    // 120.
    setRange(minimum, qMax(maximum(), minimum));
}

void NuvoIntegerSpinBox::setMaximum(int maximum)
{
    setRange(qMin(minimum(), maximum), maximum);
}

void NuvoIntegerSpinBox::setDisplayIntegerBase(int base)
{
    constexpr int highestBase = 36;
    m_base = base < 2 || base > highestBase ? 10 : base;
    // With the new base, the same digits are another number.
    clearValidateResultCache();
    syncEditorText(false, true);
}

void NuvoIntegerSpinBox::numericValueChanged(const QVariant& value)
{
    Q_EMIT valueChanged(value.toInt());
}

QVariant NuvoIntegerSpinBox::variantStepped(const QVariant& value, int steps) const
{
    // Calculated in 64 bits, because 2147483647 plus one step of 1 would overflow an int. The
    // result is then held at 2147483647.
    const qint64 result = value.toLongLong() + qint64(singleStep()) * steps;
    return int(
        qBound(qint64(std::numeric_limits<int>::min()), result, qint64(std::numeric_limits<int>::max())));
}

QString NuvoIntegerSpinBox::textFromValue(int value) const
{
    if (m_base == 10)
        return grouped(locale().toString(value));
    // The sign is added by hand, so -255 in base 16 becomes "-ff". The 64-bit value is needed
    // because the lowest int has no positive counterpart.
    const QString digits = QString::number(qAbs(qint64(value)), m_base);
    return value < 0 ? '-' + digits : digits;
}

QVariant NuvoIntegerSpinBox::validateInputText(QString& text, QValidator::State& state) const
{
    constexpr int leastGrouped = 1000;
    const bool isSign = (text == "-" && minimum() < 0) || (text == "+" && maximum() >= 0);
    // An empty field or a lone sign can still become a number, unless the range has only one
    // value.
    if (minimum() != maximum() && (text.isEmpty() || isSign)) {
        state = QValidator::Intermediate;
        return boundedValue();
    }
    int number = minimum();
    bool isNumber = false;
    if (text.startsWith('-') && minimum() >= 0) {
        // More digits can't make it a number in the range.
    } else if (m_base != 10) {
        number = text.toInt(&isNumber, m_base);
    } else {
        number = locale().toInt(text, &isNumber);
        const QChar separator = locale().groupSeparator();
        const bool canBeGrouped = maximum() >= leastGrouped || minimum() <= -leastGrouped;
        // Typing can leave separators in the wrong place, as in "1,0000", so a second attempt
        // reads 10000 without them. Two adjacent separators are still refused.
        if (!isNumber && canBeGrouped && !text.contains(QString(2, separator)))
            number = locale().toInt(QString(text).remove(separator), &isNumber);
    }
    return validateByRange(number, state, isNumber);
}

#include "moc_NuvoIntegerSpinBox.cpp"
