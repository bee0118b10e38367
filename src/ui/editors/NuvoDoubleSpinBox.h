#pragma once

#include "ui/editors/SpinBoxOver.h"

// A field for a number with decimals. The value is rounded to the decimals that are shown.
class CORVANE_EXPORT NuvoDoubleSpinBox : public SpinBoxOver<double>
{
    Q_OBJECT
    Q_PROPERTY(double value READ value WRITE setValue USER true)
    Q_PROPERTY(double minimum READ minimum WRITE setMinimum)
    Q_PROPERTY(double maximum READ maximum WRITE setMaximum)
    Q_PROPERTY(double singleStep READ singleStep WRITE setSingleStep)
    Q_PROPERTY(double decimals READ decimals WRITE setDecimals)

public:
    explicit NuvoDoubleSpinBox(QWidget* parent = nullptr, bool createEditor = true,
                               NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);

    // Sets the range, which is rounded to the number of decimals. When this number increases, the range is
    // rounded again from the original values.
    void setRange(double minimum, double maximum);
    void setMinimum(double minimum);
    void setMaximum(double maximum);
    void setInitialValue(double value);

    int decimals() const { return m_decimals; }
    void setDecimals(int decimals);

    using SpinBoxOver::textFromValue;
    QString textFromValue(double value) const override;

public Q_SLOTS:
    void setValue(double value);

Q_SIGNALS:
    void valueChanged(double value);

protected:
    double roundWithDecimals(double value) const;

    QVariant variantStepped(const QVariant& value, int steps) const override;
    QVariant validateInputText(QString& text, QValidator::State& state) const override;
    void numericValueChanged(const QVariant& value) override;

private:
    QValidator::State checkForm(QString& text) const;

    int m_decimals = 2;
    double m_requestedMinimum = 0;
    double m_requestedMaximum = 0;
};
