#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractSpinBox>
#include <QIcon>
#include <QVariant>

class KStyleOptionLiteSpinBox;
class NuvoLineEditor;

// The base of number fields: a themed text field with two step buttons. Derived classes implement a type of
// number.
class CORVANE_EXPORT NuvoSpinEditor : public ThemedWidget<QAbstractSpinBox>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(SymbolButtonPos symbolButtonPos READ symbolButtonPos WRITE setSymbolButtonPos)
    Q_PROPERTY(ButtonSymbols buttonSymbols READ buttonSymbols WRITE setButtonSymbols)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)
    Q_PROPERTY(QIcon increaseIcon READ increaseIcon WRITE setIncreaseIcon)
    Q_PROPERTY(QSize increaseIconSize READ increaseIconSize WRITE setIncreaseIconSize)
    Q_PROPERTY(QIcon decreaseIcon READ decreaseIcon WRITE setDecreaseIcon)
    Q_PROPERTY(QSize decreaseIconSize READ decreaseIconSize WRITE setDecreaseIconSize)
    Q_PROPERTY(bool allowEmpty READ allowEmpty WRITE setAllowEmpty)
    Q_PROPERTY(bool hasWarningStyle READ hasWarningStyle WRITE setWarningStyle)
    Q_PROPERTY(bool themeShapeEnabled READ isThemeShapeEnabled WRITE setThemeShapeEnabled)
    Q_PROPERTY(bool disableOnBound READ isDisableOnBound WRITE setDisableOnBound)
    Q_PROPERTY(bool reverseSymbolButtonPos READ reverseSymbolButtonPos WRITE setReverseSymbolButtonPos)
    Q_PROPERTY(QString prefix READ prefix WRITE setPrefix)
    Q_PROPERTY(QString suffix READ suffix WRITE setSuffix)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(int buttonSpacing READ buttonSpacing)
    Q_PROPERTY(QSize actualButtonSize READ actualButtonSize)
    Q_PROPERTY(QSize actualIncreaseIconSize READ actualIncreaseIconSize)
    Q_PROPERTY(QSize actualDecreaseIconSize READ actualDecreaseIconSize)
    Q_PROPERTY(bool recordHistory READ recordHistory WRITE setRecordHistory)

public:
    // The places of the step buttons: side by side at the end, one above the other at the end, or at both
    // ends.
    enum SymbolButtonPos { Pos_Right, Pos_UpDown, Pos_LeftRight };
    Q_ENUM(SymbolButtonPos)
    // The times at which the field's text is replaced by that of the value.
    enum SyncEditTextPolicyFlag {
        Off = 0,
        OnShown = 1,
        OnFocusOut = 2,
        OnValueChanged = 4,
        OnLocaleChanged = 8,
        AlwaysSync = 15
    };
    Q_DECLARE_FLAGS(SyncEditTextPolicy, SyncEditTextPolicyFlag)
    Q_FLAG(SyncEditTextPolicy)

    explicit NuvoSpinEditor(QWidget* parent = nullptr, bool createEditor = true,
                            NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoSpinEditor() override;

    // Sets the font, which then has priority over the theme's.
    void setFont(const QFont& font);

    // Returns the text field that is visible inside the editor. It can be set only once.
    NuvoLineEditor* lineEditor() const;
    bool assignLineEditor(NuvoLineEditor* editor);
    QLineEdit* lineEdit() const;
    void setLineEdit(QLineEdit* edit);

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);

    SymbolButtonPos symbolButtonPos() const;
    void setSymbolButtonPos(SymbolButtonPos position);
    // Returns whether the step buttons are swapped.
    bool reverseSymbolButtonPos() const;
    void setReverseSymbolButtonPos(bool reverse);
    void setButtonSymbols(ButtonSymbols symbols);
    QIcon increaseIcon() const;
    void setIncreaseIcon(const QIcon& icon);
    QSize increaseIconSize() const;
    void setIncreaseIconSize(const QSize& size);
    QIcon decreaseIcon() const;
    void setDecreaseIcon(const QIcon& icon);
    QSize decreaseIconSize() const;
    void setDecreaseIconSize(const QSize& size);
    QSize actualButtonSize() const;
    QSize actualIncreaseIconSize() const;
    QSize actualDecreaseIconSize() const;
    int buttonSpacing() const;
    // Returns whether a step button is disabled if it would leave the range.
    bool isDisableOnBound() const;
    void setDisableOnBound(bool disable);
    // Returns the stored setting, which the editor itself ignores.
    bool isArrowForcedDisplay() const;
    void setForcedArrowDisplay(bool forced);

    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    int spacing() const;
    void setSpacing(int spacing);
    int borderRadius() const;
    void setBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flags);
    bool hasWarningStyle() const;
    void setWarningStyle(bool warning);

    // Returns the prefix. It is part of the text, but the user can't change it.
    QString prefix() const;
    void setPrefix(const QString& prefix);
    // Returns the suffix, which is shown beside the text.
    QString suffix() const;
    void setSuffix(const QString& suffix);
    QString cleanText() const;
    void setSpecialValueText(const QString& text);
    void setGroupSeparatorShown(bool shown);
    bool allowEmpty() const;
    void setAllowEmpty(bool allow);
    // Returns whether Undo can restore the text that was there before the value was set.
    bool recordHistory() const;
    void setRecordHistory(bool record);
    SyncEditTextPolicy syncEditTextPolicy() const;
    void setSyncEditTextPolicy(SyncEditTextPolicy policy);
    // Takes the value from the typed text.
    void interpretText();
    void selectAll();

    QValidator::State validate(QString& text, int& cursor) const override;
    void fixup(QString& text) const override;
    void stepBy(int steps) override;
    void clear() override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    bool event(QEvent* event) override;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    QRect styledAdjustedRect(const QRect& rect, QStyle::SubControl subControl) override;

Q_SIGNALS:
    void valueChanged(const QString& text);
    // Emitted when a step button is pressed. `increase` is true for the one that increases the value.
    void mousePressed(bool increase);
    void mouseReleased(bool increase);
    void validatedResult(QValidator::State state, const QString& text) const;

protected:
    // Compares two values. Returns -1, 0 or 1.
    virtual int valueCompare(const QVariant& one, const QVariant& other) const = 0;
    virtual int valueCompareWithZero(const QVariant& value) const = 0;
    virtual QVariant variantBound(const QVariant& minimum, const QVariant& value,
                                  const QVariant& maximum) const;
    virtual QVariant variantStepped(const QVariant& value, int steps) const = 0;
    virtual QVariant validateInputText(QString& text, QValidator::State& state) const = 0;
    virtual QString textFromValue(const QVariant& value) const = 0;
    virtual QVariant variantFromText(const QString& text) const;
    virtual void numericValueChanged(const QVariant& value);

    QVariant _value() const;
    QVariant _minimum() const;
    QVariant _maximum() const;
    QVariant _singleStep() const;
    // Sets the value. Sets `changed` to whether it differs from the previous one. If `sync` is set, the field
    // shows the new value.
    void _setValue(const QVariant& value, bool& changed, bool sync);
    void _setRange(const QVariant& minimum, const QVariant& maximum, bool& changed, bool sync);
    void _setSingleStep(const QVariant& step);
    // Returns the value for a text that isn't a number.
    QVariant boundedValue() const;
    QVariant validateByRange(const QVariant& value, QValidator::State& state, bool isNumber) const;
    QVariant validateByRange(const QVariant& minimum, const QVariant& maximum, const QVariant& value,
                             QValidator::State& state, bool isNumber) const;
    void clearValidateResultCache();
    QString autoPackedString(const QString& text) const;
    QString autoUnpackedString(const QString& text) const;

    virtual void syncPendingValueChange(bool emitSignals);
    virtual void syncEditorText(bool selectAll, bool force);
    virtual void resetLineEditorText(const QString& text);
    void resetLineEditWidth();

    virtual void draw(QPainter* painter, const KStyleOptionLiteSpinBox* option) const;
    virtual void drawButtonSymbols(QPainter* painter, const KStyleOptionLiteSpinBox* option) const;
    virtual void drawIncreaseButton(QPainter* painter, const KStyleOptionLiteSpinBox* option) const;
    virtual void drawDecreaseButton(QPainter* painter, const KStyleOptionLiteSpinBox* option) const;
    virtual void drawUpArrow(const KStyleOptionLiteSpinBox* option, QPainter* painter, const QRect& rect,
                             bool enabled) const;
    virtual void drawDownArrow(const KStyleOptionLiteSpinBox* option, QPainter* painter, const QRect& rect,
                               bool enabled) const;
    virtual void drawPlusIndicator(const KStyleOptionLiteSpinBox* option, QPainter* painter,
                                   const QRect& rect, bool enabled) const;
    virtual void drawMinusIndicator(const KStyleOptionLiteSpinBox* option, QPainter* painter,
                                    const QRect& rect, bool enabled) const;
    virtual void initStyleOption(KStyleOptionLiteSpinBox& option) const;
    virtual void updateControlStyle(bool useQtStyle);
    int borderWidth() const;
    bool themeCleanSurfaceFlag() const;
    QString propStyleWarning() const;
    QColor defaultIndicatorColor(const QString& themeClass, bool enabled) const;
    QMargins totalContentsMargins() const;

    StepEnabled stepEnabled() const override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

protected Q_SLOTS:
    void onSizeTypeChanged() override;
    void onFontScalingFactorChanged() override;
    void onThemeContentsMarginsChanged(const QMargins& margins) override;
    void onThemePropertiesRefresh() override;
    void onEditorTextChanged(const QString& text);
    void onStyleDrawingMethodChanged(bool useQtStyle) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoSpinEditor::SyncEditTextPolicy)
