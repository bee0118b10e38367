#pragma once

#include "platform/Export.h"

#include <QBoxLayout>
#include <QWidget>

#include <memory>

class NuvoButton;
class NuvoLabel;
class NuvoLineEditor;
class NuvoPopupWidget;
class NuvoSlider;
class NuvoSpinEditor;

// A slider with optional widgets that show or change its value: a label, a text field, a number field, step
// buttons and a bubble at the handle. They all show the same value.
class CORVANE_EXPORT NuvoSliderGroup : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ themeClassName WRITE setThemeClassName)
    Q_PROPERTY(double value READ value WRITE setValue)
    Q_PROPERTY(int maximum READ maximum WRITE setMaximum)
    Q_PROPERTY(int minimum READ minimum WRITE setMinimum)
    Q_PROPERTY(bool clickingLocatable READ isClickingLocatable WRITE setClickingLocatable)
    Q_PROPERTY(bool showToolTip READ showToolTip WRITE setShowToolTip)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(int roundFlag READ roundFlag WRITE setRoundFlag)
    Q_PROPERTY(int thickness READ thickness WRITE setThickness)
    Q_PROPERTY(QSize handleSize READ handleSize WRITE setHandleSize)
    Q_PROPERTY(bool fullStrenchStyle READ isFullStrenchStyle WRITE setFullStrenchStyle)
    Q_PROPERTY(double percentageValue READ percentageValue WRITE setPercentageValue)
    Q_PROPERTY(int baseRangeMinValue READ baseRangeMinValue WRITE setBaseRangeMinValue)
    Q_PROPERTY(int baseRangeMaxValue READ baseRangeMaxValue WRITE setBaseRangeMaxValue)
    Q_PROPERTY(QString autoSuffix READ autoSuffix WRITE setAutoSuffix)
    Q_PROPERTY(QString autoPrefix READ autoPrefix WRITE setAutoPrefix)
    Q_PROPERTY(bool autoSelectAll READ isAutoSelectAll WRITE setAutoSelectAll)
    Q_PROPERTY(
        bool allowSuffixHideWhenFocus READ isAllowSuffixHideWhenFocus WRITE setAllowSuffixHideWhenFocus)
    Q_PROPERTY(
        bool allowPrefixHideWhenFocus READ isAllowPrefixHideWhenFocus WRITE setAllowPrefixHideWhenFocus)
    Q_PROPERTY(int autoClearTimeout READ autoClearTimeout WRITE setAutoClearTimeout)

public:
    enum ValueDisplay { ShowValue, ShowPercentage };
    // The end of the slider at which a widget is.
    enum PosDisplay { AtMaximum, AtMinimum };

    explicit NuvoSliderGroup(QWidget* parent = nullptr, Qt::Orientation orientation = Qt::Horizontal);
    ~NuvoSliderGroup() override;

    // Adds a label with the value. If there is one already, moves it.
    NuvoLabel* addValueLabel(ValueDisplay display = ShowPercentage, PosDisplay place = AtMaximum,
                             const QString& themeClass = QString());
    NuvoLineEditor* addValueEditor(ValueDisplay display = ShowPercentage, PosDisplay place = AtMaximum,
                                   const QString& themeClass = QString());
    NuvoButton* addValueMinusButton(ValueDisplay display = ShowPercentage, PosDisplay place = AtMinimum,
                                    const QString& themeClass = QString());
    NuvoButton* addValuePlusButton(ValueDisplay display = ShowPercentage, PosDisplay place = AtMaximum,
                                   const QString& themeClass = QString());
    // Adds a bubble that is visible while the user drags the handle.
    NuvoPopupWidget* addValuePopup(ValueDisplay display = ShowPercentage, PosDisplay place = AtMaximum,
                                   const QString& themeClass = QString());
    NuvoSpinEditor* addValueSpinBox(ValueDisplay display = ShowValue, bool hasDecimals = false,
                                    PosDisplay place = AtMaximum, const QString& themeClass = QString());
    // Replaces the number field, deletes the previous one and takes ownership of spinBox.
    void setSpinBox(NuvoSpinEditor* spinBox, PosDisplay place = AtMaximum);

    NuvoSlider* getValueSlider() const;
    NuvoLabel* getValueLabel() const;
    NuvoLineEditor* getValueEditor() const;
    NuvoSpinEditor* getValueSpinBox() const;
    NuvoPopupWidget* getValuePopup() const;
    NuvoButton* getValueMinusButton() const;
    NuvoButton* getValuePlusButton() const;

    double value() const;
    void setValue(int value);
    void setValue(double value);
    double percentageValue() const;
    void setPercentageValue(double share);
    int minimum() const;
    void setMinimum(int minimum);
    int maximum() const;
    void setMaximum(int maximum);
    int baseRangeMinValue() const;
    void setBaseRangeMinValue(int value);
    int baseRangeMaxValue() const;
    void setBaseRangeMaxValue(int value);

    // Returns the slider's theme class.
    QString themeClassName() const;
    void setThemeClassName(const QString& themeClass);
    int borderRadius() const;
    void setBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flags);
    int thickness() const;
    void setThickness(int thickness);
    QSize handleSize() const;
    void setHandleSize(const QSize& size);
    bool isClickingLocatable() const;
    void setClickingLocatable(bool locatable);
    bool isFullStrenchStyle() const;
    void setFullStrenchStyle(bool full);
    int spacing() const;
    void setSpacing(int spacing);
    // Sets all sizes to the theme's.
    void updateSize();

    // Returns the prefix of the text field and the number field.
    QString autoPrefix() const;
    void setAutoPrefix(const QString& prefix);
    QString autoSuffix() const;
    void setAutoSuffix(const QString& suffix);
    int autoClearTimeout() const;
    void setAutoClearTimeout(int seconds);
    bool isAutoSelectAll() const;
    void setAutoSelectAll(bool selectAll);
    bool isAllowPrefixHideWhenFocus() const;
    void setAllowPrefixHideWhenFocus(bool allow);
    bool isAllowSuffixHideWhenFocus() const;
    void setAllowSuffixHideWhenFocus(bool allow);

    bool showToolTip() const;
    void setShowToolTip(bool show);

    void syncLabelText();
    void syncEditorText();
    void syncSpinText();
    void syncPopupText();

Q_SIGNALS:
    void valueSynced();
    void valueEdited();
    void valueSteppedUp();
    void valueSteppedDown();

protected:
    bool checkDisplayPosBeforeSlider(PosDisplay place) const;
    Qt::Alignment layoutItemAlignment() const;
    void resetPopupAnchorOffset();
    void focusInEvent(QFocusEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

protected Q_SLOTS:
    void onValueChanged(double value);
    void onRangeChanged();
    void onValueEdited();
    void onValueStepUp();
    void onValueStepDown();
    void onSliderPressed();
    void onSliderReleased();
    void onPopupContentSizeChanged();
    void onThemePropertiesRefresh();
    void onEditorEnterPressed();
    void onSpinValueChanged(const QString& text);

private:
    void nameSlider();

    class Private;
    const std::unique_ptr<Private> d;
};
