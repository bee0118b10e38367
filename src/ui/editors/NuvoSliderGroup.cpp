#include "ui/editors/NuvoSliderGroupPrivate.h"

#include "ui/controls/FocusOrder.h"
#include "ui/controls/KSliderActionButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoSlider.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/editors/FocusLeaving.h"
#include "ui/editors/NuvoDoubleSpinBox.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/popups/NuvoPopupWidget.h"

#include <QAccessible>
#include <QGuiApplication>
#include <QLocale>
#include <QValidator>
#include <QWheelEvent>

namespace {

constexpr int UsualSpacing = 6;

// Validates the text field's numbers. An empty text stands for the minimum. A number that needs more digits
// to be in the range is limited to the range.
class NumberValidator : public QValidator
{
public:
    NumberValidator(int minimum, int maximum, QObject* parent)
        : QValidator(parent)
        , m_minimum(minimum)
        , m_maximum(maximum)
    {}

    State validate(QString& text, int& /*cursor*/) const override
    {
        if (text.isEmpty())
            return Acceptable;
        bool isNumber = false;
        const int number = QLocale().toInt(text, &isNumber);
        if (!isNumber)
            return text == "-" && m_minimum < 0 ? Intermediate : Invalid;
        if (number >= m_minimum && number <= m_maximum)
            return Acceptable;
        return (number >= 0 && number > m_maximum) || (number < 0 && number < m_minimum) ? Invalid
                                                                                         : Intermediate;
    }
    void fixup(QString& text) const override
    {
        text = QString::number(qBound(m_minimum, QLocale().toInt(text), m_maximum));
    }

private:
    const int m_minimum;
    const int m_maximum;
};

} // namespace

NuvoSliderGroup::NuvoSliderGroup(QWidget* parent, Qt::Orientation orientation)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    const auto direction = orientation == Qt::Horizontal ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom;
    d->slider = new NuvoSlider(this, orientation);
    d->layout = new QBoxLayout(direction, this);
    d->sliderLayout = new QBoxLayout(direction);
    KDrawHelper::resetLayout(d->layout);
    KDrawHelper::resetLayout(d->sliderLayout);
    d->layout->addLayout(d->sliderLayout);
    d->sliderLayout->addWidget(d->slider, 0, layoutItemAlignment());
    const bool hasTheme = !d->slider->getThemeClassName().isEmpty();
    d->setSpacing(hasTheme && d->slider->getThemeSupports()->spacing() > 0
                      ? d->slider->getThemeSupports()->spacing()
                      : scaled(UsualSpacing));

    d->slider->installEventFilter(this);
    setFocusPolicy(Qt::ClickFocus); // for a label's mnemonic
    connect(d->slider->getThemeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoSliderGroup::onThemePropertiesRefresh);
    connect(d->slider, &NuvoSlider::valueChanged, this, &NuvoSliderGroup::onValueChanged);
    connect(d->slider, &QAbstractSlider::rangeChanged, this, &NuvoSliderGroup::onRangeChanged);
    connect(d->slider, &QAbstractSlider::sliderPressed, this, &NuvoSliderGroup::onSliderPressed);
    connect(d->slider, &QAbstractSlider::sliderReleased, this, &NuvoSliderGroup::onSliderReleased);
}

// The field still loses the focus after this.
NuvoSliderGroup::~NuvoSliderGroup()
{
    if (d->editor)
        d->editor->disconnect(this);
}

// Layout.

Qt::Alignment NuvoSliderGroup::layoutItemAlignment() const
{
    return d->slider->orientation() == Qt::Horizontal ? Qt::AlignVCenter : Qt::AlignHCenter;
}

// Returns whether the widget is before the slider. Values increase to the end of a row and to the top of a
// column.
bool NuvoSliderGroup::checkDisplayPosBeforeSlider(PosDisplay place) const
{
    const bool isAtStart =
        d->slider->orientation() == Qt::Horizontal ? place == AtMinimum : place != AtMinimum;
    return isAtStart != d->slider->invertedAppearance();
}

void NuvoSliderGroup::Private::place(QBoxLayout* layout, QWidget* widget, bool isFirst,
                                     Qt::Alignment alignment)
{
    layout->removeWidget(widget);
    layout->insertWidget(isFirst ? 0 : -1, widget, 0, alignment);
    widget->show();
    orderFocusAsLaidOut(layout->parentWidget());
}

void NuvoSliderGroup::Private::setSpacing(int spacing)
{
    layout->setSpacing(spacing);
    sliderLayout->setSpacing(spacing);
}

QString NuvoSliderGroup::Private::valueText(ValueDisplay display) const
{
    return display == ShowPercentage ? QString::number(slider->percentageValue() * 100, 'f', 0) + '%'
                                     : QString::number(slider->value());
}

int NuvoSliderGroup::Private::widestText(const QWidget* widget, ValueDisplay display) const
{
    return widget->fontMetrics().horizontalAdvance(
        display == ShowPercentage ? QStringLiteral("100%") : QString::number(slider->maximum()));
}

// Widgets that show the value.

NuvoLabel* NuvoSliderGroup::addValueLabel(ValueDisplay display, PosDisplay place, const QString& themeClass)
{
    if (!d->label)
        d->label = new NuvoLabel(this);
    d->label->applyThemeClass(themeClass.isEmpty() ? "NuvoLabel_Of_" + themeClassName() : themeClass);
    d->labelDisplay = display;
    syncLabelText();
    d->label->setMinimumWidth(d->widestText(d->label, display));
    const bool isFirst = checkDisplayPosBeforeSlider(place);
    if (d->slider->orientation() == Qt::Vertical)
        d->label->setAlignment(Qt::AlignCenter);
    else
        d->label->setAlignment((isFirst ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignVCenter);
    d->place(d->layout, d->label, isFirst, layoutItemAlignment());
    return d->label;
}

NuvoLineEditor* NuvoSliderGroup::addValueEditor(ValueDisplay display, PosDisplay place,
                                                const QString& themeClass)
{
    if (!d->editor) {
        d->editor = new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Small);
        d->editor->setAccessibleName(tr("Value"));
        d->editor->setAutoSelectAll(true);
        d->editor->setAutoClearTimeout(1);
        d->editor->setAllowSuffixHideWhenFocus(true);
        d->editor->setContentsMargins(Scaling::dpiScaledMargins(4, 2, 4, 2));
        d->editor->setInnerLayoutMargins(QMargins());
        d->editor->installEventFilter(this);
        d->editor->innerEdit()->installEventFilter(this);
        connect(d->editor, &NuvoLineEditor::editingFinished, this, &NuvoSliderGroup::onValueEdited);
        connect(d->editor, &NuvoLineEditor::returnPressed, this, &NuvoSliderGroup::onEditorEnterPressed);
    }
    if (!themeClass.isEmpty())
        d->editor->applyThemeClass(themeClass);
    d->editorDisplay = display;
    d->editor->setAlignment(Qt::AlignCenter);
    d->editor->setAutoSuffix(display == ShowPercentage ? QStringLiteral("%") : QString());
    d->updateValidator();
    syncEditorText();
    updateSize();
    d->place(d->layout, d->editor, checkDisplayPosBeforeSlider(place), layoutItemAlignment());
    return d->editor;
}

void NuvoSliderGroup::Private::updateValidator()
{
    const bool isPercentage = editorDisplay == ShowPercentage;
    const QValidator* const old = validator;
    validator = new NumberValidator(isPercentage ? 0 : slider->minimum(),
                                    isPercentage ? 100 : slider->maximum(), editor);
    editor->setValidator(validator);
    delete old;
}

NuvoSpinEditor* NuvoSliderGroup::addValueSpinBox(ValueDisplay /*display*/, bool hasDecimals, PosDisplay place,
                                                 const QString& /*themeClass*/)
{
    NuvoSpinEditor* spinBox = nullptr;
    if (hasDecimals)
        spinBox = new NuvoDoubleSpinBox(this, true, NuvoThemeSupports::ST_Small);
    else
        spinBox = new NuvoIntegerSpinBox(this, true, NuvoThemeSupports::ST_Small);
    spinBox->setAccessibleName(tr("Value"));
    spinBox->setSymbolButtonPos(NuvoSpinEditor::Pos_UpDown);
    setSpinBox(spinBox, place);
    return spinBox;
}

void NuvoSliderGroup::setSpinBox(NuvoSpinEditor* spinBox, PosDisplay place)
{
    if (!spinBox || spinBox == d->spinBox)
        return;
    delete d->spinBox;
    d->spinBox = spinBox;
    spinBox->setParent(this);
    onRangeChanged();
    syncSpinText();
    connect(spinBox, qOverload<const QString&>(&NuvoSpinEditor::valueChanged), this,
            &NuvoSliderGroup::onSpinValueChanged);
    constexpr int roomForButtons = 55;
    spinBox->setMinimumWidth(scaled(roomForButtons) + spinBox->fontMetrics().horizontalAdvance("100"));
    d->place(d->layout, spinBox, checkDisplayPosBeforeSlider(place), layoutItemAlignment());
}

NuvoButton* NuvoSliderGroup::Private::addButton(NuvoSliderGroup* group, NuvoButton*& button, int type,
                                                ValueDisplay display, PosDisplay position,
                                                const QString& themeClass)
{
    const QString usualClass = QStringLiteral("NuvoButton_Status");
    if (!button) {
        button = new KSliderActionButton(group, type);
        connect(button, &NuvoButton::clicked, group,
                type == KSliderActionButton::Plus ? &NuvoSliderGroup::onValueStepUp
                                                  : &NuvoSliderGroup::onValueStepDown);
    }
    if (!themeClass.isEmpty())
        button->applyThemeClass(themeClass);
    else if (KDrawHelper::hasThemeClass(usualClass))
        button->applyThemeClass(usualClass);
    if (button->getThemeClassName().isEmpty()) {
        button->enforceGeneralStyle(true);
        button->setBorderVisible(false);
    }
    const QString step = display == ShowPercentage
                             ? QString::number(slider->percentageSingleStep() * 100, 'f', 0) + '%'
                             : QString::number(slider->singleStep());
    button->setToolTip((type == KSliderActionButton::Plus ? '+' : '-') + step);
    group->updateSize();
    place(sliderLayout, button, group->checkDisplayPosBeforeSlider(position), group->layoutItemAlignment());
    return button;
}

NuvoButton* NuvoSliderGroup::addValueMinusButton(ValueDisplay display, PosDisplay place,
                                                 const QString& themeClass)
{
    return d->addButton(this, d->minusButton, KSliderActionButton::Minus, display, place, themeClass);
}

NuvoButton* NuvoSliderGroup::addValuePlusButton(ValueDisplay display, PosDisplay place,
                                                const QString& themeClass)
{
    return d->addButton(this, d->plusButton, KSliderActionButton::Plus, display, place, themeClass);
}

NuvoPopupWidget* NuvoSliderGroup::addValuePopup(ValueDisplay display, PosDisplay place,
                                                const QString& themeClass)
{
    if (!d->popup) {
        d->popup = new NuvoPopupWidget(this, Qt::Tool);
        d->popup->setArrowDisplay(true);
        d->popup->setAnchorOffsetFocusMode(true);
        connect(d->popup, &NuvoPopupWidget::defaultContentSizeChanged, this,
                &NuvoSliderGroup::onPopupContentSizeChanged);
    }
    QString popupClass = themeClass;
    if (popupClass.isEmpty()) {
        QString sliderClass = themeClassName();
        if (sliderClass.endsWith("_S"))
            sliderClass.remove("_S");
        popupClass = "NuvoPopupWidget_Of_" + sliderClass;
    }
    d->popup->applyThemeClass(popupClass);
    d->popupDisplay = display;
    if (d->slider->orientation() == Qt::Horizontal)
        d->popup->setPopupDirection(place == AtMinimum ? NuvoPopupWidget::PD_ToBottom
                                                       : NuvoPopupWidget::PD_ToTop);
    else
        d->popup->setPopupDirection(place == AtMinimum ? NuvoPopupWidget::PD_ToLeft
                                                       : NuvoPopupWidget::PD_ToRight);
    return d->popup;
}

void NuvoSliderGroup::setShowToolTip(bool show)
{
    if (show == d->showsToolTip)
        return;
    d->showsToolTip = show;
    if (d->popup)
        d->popup->resetPopupActionEnableState(show);
    else if (show)
        addValuePopup();
}

void NuvoSliderGroup::resetPopupAnchorOffset()
{
    if (!d->popup)
        return;
    const QPoint distance = d->slider->handleGeometry().center() - d->slider->rect().center();
    constexpr int usualDistance = 8;
    d->popup->setAnchorOffset(
        d->slider->orientation() == Qt::Horizontal
            ? QPoint(distance.x(), -scaledHint(themeClassName(), "popupspacing", usualDistance))
            : QPoint(0, distance.y()));
}

void NuvoSliderGroup::onSliderPressed()
{
    if (!d->popup || !d->popup->popupActionEnabled() || d->popup->isVisible())
        return;
    syncPopupText();
    resetPopupAnchorOffset();
    d->popup->invalidateHiddenTimeDetection();
    d->popup->popup(d->slider, true);
}

void NuvoSliderGroup::onSliderReleased()
{
    if (d->popup && d->popup->isVisible())
        d->popup->hidePopup();
}

void NuvoSliderGroup::onPopupContentSizeChanged()
{
    if (d->popup && d->popup->isVisible() && d->slider->isSliderDown())
        resetPopupAnchorOffset();
}

// Passes the focus on. With a focus proxy, Tab would skip the widgets before the slider.
void NuvoSliderGroup::focusInEvent(QFocusEvent* event)
{
    d->slider->setFocus(event->reason());
}

// Gives the slider the group's name or that of its label.
void NuvoSliderGroup::nameSlider()
{
    const QAccessibleInterface* const own = QAccessible::queryAccessibleInterface(this);
    if (own && own->isValid() && d->slider->accessibleName().isEmpty())
        d->slider->setAccessibleName(own->text(QAccessible::Name));
}

bool NuvoSliderGroup::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->slider && event->type() == QEvent::MouseMove)
        onPopupContentSizeChanged();
    if (watched == d->slider && event->type() == QEvent::FocusIn)
        nameSlider();
    if (watched == d->editor && event->type() == QEvent::FontChange)
        updateSize();
    const bool isEditor = d->editor && (watched == d->editor || watched == d->editor->innerEdit());
    if (!isEditor || event->type() != QEvent::Wheel)
        return QWidget::eventFilter(watched, event);
    QCoreApplication::sendEvent(d->slider, event);
    if (!d->editor->hasEditFocus())
        d->editor->setFocus(Qt::OtherFocusReason);
    d->editor->selectCleanText();
    return true;
}

// Value.

void NuvoSliderGroup::onValueChanged(double value)
{
    d->value = value;
    syncLabelText();
    syncEditorText();
    syncSpinText();
    syncPopupText();
    Q_EMIT valueSynced();
}

void NuvoSliderGroup::onRangeChanged()
{
    if (d->spinBox) {
        const kuiutil::FlagTrigger syncing(&d->isSyncing);
        if (auto* const box = qobject_cast<NuvoDoubleSpinBox*>(d->spinBox))
            box->setRange(minimum(), maximum());
        else if (auto* const box = qobject_cast<NuvoIntegerSpinBox*>(d->spinBox))
            box->setRange(minimum(), maximum());
    }
    // The caller may have set another validator.
    if (d->editor && d->editor->validator() == d->validator)
        d->updateValidator();
    syncEditorText();
    syncLabelText();
    updateSize();
}

void NuvoSliderGroup::syncLabelText()
{
    if (d->label)
        d->label->setText(d->valueText(d->labelDisplay));
}

void NuvoSliderGroup::syncPopupText()
{
    if (d->popup)
        d->popup->setDefaultText(d->valueText(d->popupDisplay));
}

void NuvoSliderGroup::syncEditorText()
{
    if (!d->editor || d->isSyncing)
        return;
    d->editor->setText(d->valueText(d->editorDisplay));
    d->editorText = d->editor->cleanText();
}

void NuvoSliderGroup::syncSpinText()
{
    if (!d->spinBox || d->isSyncing)
        return;
    const kuiutil::FlagTrigger syncing(&d->isSyncing);
    if (auto* const box = qobject_cast<NuvoDoubleSpinBox*>(d->spinBox))
        box->setValue(d->value);
    else if (auto* const box = qobject_cast<NuvoIntegerSpinBox*>(d->spinBox))
        box->setValue(d->slider->value());
}

void NuvoSliderGroup::Private::apply(double newValue)
{
    slider->setValue(newValue);
    slider->triggerAction(QAbstractSlider::SliderMove);
}

// Applies only what the user has changed, because the field shows the value rounded.
void NuvoSliderGroup::onValueEdited()
{
    const QString text = d->editor->cleanText();
    if (text == d->editorText)
        return;
    {
        const kuiutil::FlagTrigger syncing(&d->isSyncing);
        bool isNumber = false;
        const int number = QLocale().toInt(text, &isNumber);
        if (text.isEmpty()) {
            d->apply(minimum());
        } else if (isNumber && d->editorDisplay == ShowPercentage) {
            d->slider->setPercentageValue(number / 100.0);
            d->slider->triggerAction(QAbstractSlider::SliderMove);
        } else if (isNumber) {
            d->apply(number);
        }
    }
    syncSpinText();
    syncEditorText();
    Q_EMIT valueEdited();
}

void NuvoSliderGroup::onEditorEnterPressed()
{
    leaveFocus(d->editor->innerEdit());
}

void NuvoSliderGroup::onSpinValueChanged(const QString& text)
{
    if (d->isSyncing)
        return;
    {
        const kuiutil::FlagTrigger syncing(&d->isSyncing);
        d->apply(text.isEmpty() ? minimum() : d->spinBox->property("value").toDouble());
    }
    syncEditorText();
    Q_EMIT valueEdited();
}

void NuvoSliderGroup::onValueStepDown()
{
    const bool isPage = QGuiApplication::keyboardModifiers() & Qt::ShiftModifier;
    d->slider->triggerAction(isPage ? QAbstractSlider::SliderPageStepSub
                                    : QAbstractSlider::SliderSingleStepSub);
    Q_EMIT valueSteppedDown();
}

void NuvoSliderGroup::onValueStepUp()
{
    const bool isPage = QGuiApplication::keyboardModifiers() & Qt::ShiftModifier;
    d->slider->triggerAction(isPage ? QAbstractSlider::SliderPageStepAdd
                                    : QAbstractSlider::SliderSingleStepAdd);
    Q_EMIT valueSteppedUp();
}

// Sizes.

void NuvoSliderGroup::updateSize()
{
    d->slider->updateSize();
    const QString themeClass = themeClassName();
    const auto sizeOf = [&themeClass](const QString& part, int width, int height) {
        return QSize(scaledHint(themeClass, part + "width", width),
                     scaledHint(themeClass, part + "height", height));
    };
    if (d->editor) {
        const int textHeight = d->editor->sizeHint().height();
        const QMargins margins = d->editor->contentsMargins();
        const int textWidth = d->widestText(d->editor, d->editorDisplay) + margins.left() + margins.right();
        constexpr int roomForCursor = 6;
        d->editor->setFixedSize(
            sizeOf("editor", 44, 24).expandedTo(QSize(textWidth + scaled(roomForCursor), textHeight)));
    }
    for (NuvoButton* const button : {d->plusButton, d->minusButton}) {
        if (button)
            button->setFixedSize(sizeOf("button", 24, 24));
    }
    resetPopupAnchorOffset();
}

void NuvoSliderGroup::onThemePropertiesRefresh()
{
    if (d->slider->getThemeSupports()->spacing() > 0)
        d->setSpacing(d->slider->getThemeSupports()->spacing());
    updateSize();
}

#include "moc_NuvoSliderGroup.cpp"
