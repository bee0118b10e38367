/*
 * Implements a spin box for fractional numbers on top of SpinBoxOver, which takes the value and
 * the range. Numbers are rounded to the current decimals before they are handed over by the
 * setters, while the requested limits are also kept as given. Typed text first passes checkForm(),
 * is then parsed in the widget's locale, and finally goes to validateByRange().
 */
#include "ui/editors/NuvoDoubleSpinBox.h"

#include "ui/gestures/NuvoGestureSupport.h"

NuvoDoubleSpinBox::NuvoDoubleSpinBox(QWidget* parent, bool createEditor, NuvoThemeSupports::SizeType sizeType)
    : SpinBoxOver(parent, createEditor, sizeType)
    , m_requestedMaximum(99.9)
{
    setInputMethodHints(Qt::ImhFormattedNumbersOnly);
    setSingleStep(1);
    storeRange(m_requestedMinimum, m_requestedMaximum, false);
    setInitialValue(0);
    NuvoGestureSupport::grabGesture(this, Qt::TapAndHoldGesture);
}

double NuvoDoubleSpinBox::roundWithDecimals(double value) const
{
    // The detour through text yields the double closest to the decimal number: with two decimals,
    // 0.1 + 0.2 becomes exactly the 0.3 that a literal would give.
    return QString::number(value, 'f', m_decimals).toDouble();
}

void NuvoDoubleSpinBox::setValue(double value)
{
    if (!qIsNaN(value))
        store(roundWithDecimals(value), true);
}

void NuvoDoubleSpinBox::setInitialValue(double value)
{
    SpinBoxOver::setInitialValue(roundWithDecimals(value));
}

void NuvoDoubleSpinBox::setRange(double minimum, double maximum)
{
    // The unrounded limits are kept for setDecimals(). A minimum of 0.125 is stored as 0.1 with
    // one decimal, but becomes 0.125 again with three.
    m_requestedMinimum = minimum;
    m_requestedMaximum = maximum;
    storeRange(roundWithDecimals(minimum), roundWithDecimals(maximum), true);
}

void NuvoDoubleSpinBox::setMinimum(double minimum)
{
    // A minimum above the maximum takes the maximum along: 120 in a range up to 99.9 gives 120 to
    // 120.
    setRange(minimum, qMax(m_requestedMaximum, minimum));
}

void NuvoDoubleSpinBox::setMaximum(double maximum)
{
    setRange(qMin(m_requestedMinimum, maximum), maximum);
}

void NuvoDoubleSpinBox::setDecimals(int decimals)
{
    constexpr int mostDecimals = 323;
    m_decimals = qBound(0, decimals, mostDecimals);
    setRange(m_requestedMinimum, m_requestedMaximum);
    setValue(value());
}

void NuvoDoubleSpinBox::numericValueChanged(const QVariant& value)
{
    Q_EMIT valueChanged(value.toDouble());
}

QVariant NuvoDoubleSpinBox::variantStepped(const QVariant& value, int steps) const
{
    // Rounding each step keeps errors from adding up over many steps of, say, 0.1.
    return roundWithDecimals(value.toDouble() + singleStep() * steps);
}

QString NuvoDoubleSpinBox::textFromValue(double value) const
{
    return grouped(locale().toString(value, 'f', m_decimals));
}

// Returns whether the text is a number or the beginning of one. Replaces a decimal point that was typed
// twice.
QValidator::State NuvoDoubleSpinBox::checkForm(QString& text) const
{
    const QChar point = locale().decimalPoint();
    const QChar separator = locale().groupSeparator();
    if (text.isEmpty() || text.startsWith(separator))
        return minimum() == maximum() ? QValidator::Invalid : QValidator::Intermediate;
    // A sign is only a beginning if the range reaches that side of zero. Otherwise a lone sign
    // passes as acceptable here and fails later, when it is parsed.
    const bool hasSign = (text.startsWith('+') && maximum() >= 0) || (text.startsWith('-') && minimum() <= 0);
    if (text == point || (hasSign && (text.size() == 1 || text.mid(1) == point)))
        return QValidator::Intermediate;

    const auto isGap = [separator](QChar letter) { return letter == separator || letter.isSpace(); };
    const int pointIndex = text.indexOf(point);
    if (pointIndex < 0) {
        const int last = text.size() - 1;
        // One separator at the end is allowed, because "1," may become "1,000"; two are not.
        return last > 0 && isGap(text.at(last)) && isGap(text.at(last - 1)) ? QValidator::Invalid
                                                                            : QValidator::Acceptable;
    }
    if (text.midRef(pointIndex + 1).startsWith(point))
        text.remove(pointIndex + 1, 1);
    const QStringRef decimals = text.midRef(pointIndex + 1);
    return decimals.size() > m_decimals || std::any_of(decimals.begin(), decimals.end(), isGap)
               ? QValidator::Invalid
               : QValidator::Acceptable;
}

QVariant NuvoDoubleSpinBox::validateInputText(QString& text, QValidator::State& state) const
{
    state = checkForm(text);
    if (state == QValidator::Intermediate)
        return boundedValue();
    // The fallback is the minimum, unless the range has nothing above zero: 0 for 0 to 99.9, but
    // -5 for -10 to -5.
    const double fallback = maximum() > 0 ? minimum() : maximum();
    if (state == QValidator::Invalid)
        return fallback;

    constexpr int leastGrouped = 1000;
    const QChar separator = locale().groupSeparator();
    bool isNumber = false;
    double number = locale().toDouble(text, &isNumber);
    const bool canBeGrouped = maximum() >= leastGrouped || minimum() <= -leastGrouped;
    // Misplaced separators, as in "1,5" while digits are being edited, are dropped only if the
    // range reaches a thousand on either side. Two in a row are still refused.
    if (!isNumber && canBeGrouped && !text.contains(QString(2, separator)))
        number = locale().toDouble(QString(text).remove(separator), &isNumber);
    // "nan" is a valid text but can't be compared.
    if (!isNumber || qIsNaN(number)) {
        state = QValidator::Invalid;
        return fallback;
    }
    return validateByRange(number, state, true);
}

#include "moc_NuvoDoubleSpinBox.cpp"
