/*
 * Sets up the button and keeps its font, spacing, corner radius, margins and arrow size in step
 * with the style, the size type and the font scaling. Each size is looked up through a style
 * option that Private refills for every query, and sizes that the program has set are kept. The
 * focus and key handlers deal with the default button: resetDefaultState() changes the state here
 * and tellDialog() passes it on to the dialog. A turning icon depends on a dynamic property that
 * runIconMorph() animates and iconRotation() reads, and it runs only between showEvent() and
 * hideEvent().
 */
#include "ui/controls/NuvoButtonPrivate.h"

#include "ui/controls/EnclosingDialog.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QApplication>
#include <QButtonGroup>
#include <QKeyEvent>

namespace {

// The name links runIconMorph(), which has this dynamic property animated, to iconRotation(),
// which reads it. Both must use the same one.
constexpr char TurnProperty[] = "propRoundingMorphValue";
constexpr int TurnDuration = 1000;

// Calls the method if the dialog has it. Only the toolkit's dialogs do.
void tellDialog(QDialog* dialog, const char* method, QAbstractButton* button)
{
    // indexOfMethod() finds only normalized signatures, so there must be no spaces in it. A null
    // dialog is ignored, whereas a null button is passed on and means that no button is meant.
    const QByteArray signature = QByteArray(method) + "(QAbstractButton*)";
    if (dialog && dialog->metaObject()->indexOfMethod(signature) >= 0)
        QMetaObject::invokeMethod(dialog, method, Q_ARG(QAbstractButton*, button));
}

} // namespace

// Returns a reference to one member that each call refills, so a caller must not keep it to
// compare with a later result. The state is cleared first, or flags of the previous query would
// remain.
const KStyleOptionLiteButton& NuvoButton::Private::metricOption() const
{
    KStyleOptionLiteButton& option = m_metricOption;
    option.text = button->text();
    option.iconSize = button->actualIconSize();
    option.iconPosition = iconPosition;
    option.arrowType = arrowType;
    option.state = QStyle::State_None;
    supports.assignStyleOptionState(option.state);
    return option;
}

int NuvoButton::Private::metric(QStyle::PixelMetric metric) const
{
    const NuvoStyle* const style = toolkitStyle();
    const KStyleOptionLiteButton& option = metricOption();
    return style->pixelMetric(metric, &option, button);
}

NuvoButton::NuvoButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : ThemedWidget(parent, "NuvoButton", sizeType)
    , d(std::make_unique<Private>(this))
{
    // Changes to supports emit no signals until this constructor ends. The constructors below
    // delegate to this one, so their setText() and setIcon() run after the blocker is gone.
    const QSignalBlocker constructing(d->supports);
    const NuvoStyle* const style = d->toolkitStyle();
    const KStyleOptionLiteButton& option = d->metricOption();
    // The icon size comes first because metricOption() reads it again for the lookups that follow.
    QAbstractButton::setIconSize(style->sizeMetric(NuvoStyle::IconSize, &option, this));
    updateMetricSpacing();
    updateMetricBorderRadius();
    // This method, updateContentsMargins() and textFont() are virtual, but overrides in derived
    // classes aren't reached from a constructor. A derived class with other sizes has to apply
    // them itself.
    d->arrowSize = presetArrowSize();
    updateContentsMargins();
    if (style->styleHint(NuvoStyle::SH_HoverAttribute, &option, this))
        setAttribute(Qt::WA_Hover);

    d->supports.setAdaptToFontScaling(true);
    updateFont();
    Private::tellScreenReaders();
}

NuvoButton::NuvoButton(const QString& text, QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
{
    setText(text);
}

NuvoButton::NuvoButton(const QIcon& icon, const QString& text, QWidget* parent,
                       NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
{
    setText(text);
    setIcon(icon);
}

// Defined here because the unique_ptr needs the complete Private to delete it, and the public
// header only declares that class.
NuvoButton::~NuvoButton() = default;

// Sizes from the style, if neither the program nor the theme sets them.

void NuvoButton::updateMetricSpacing()
{
    if (d->supports.needUsingDefaultSpacing())
        d->supports.setSpacing(d->metric(NuvoStyle::PM_DefaultButtonSpacing), false);
}

void NuvoButton::updateMetricBorderRadius()
{
    if (d->supports.needUsingDefaultBorderRadius())
        d->supports.setBorderRadius(d->metric(NuvoStyle::PM_DefaultButtonBorderRadius), false);
}

void NuvoButton::updateContentsMargins()
{
    if (!d->supports.needUsingDefaultContentsMargins() || !d->supports.needAutoUpdateContentsMargins())
        return;
    const KStyleOptionLiteButton& option = d->metricOption();
    const NuvoStyle* const style = d->toolkitStyle();
    QWidget::setContentsMargins(style->marginsMetric(NuvoStyle::DefaultButton, &option, this));
}

QSize NuvoButton::presetArrowSize() const
{
    const KStyleOptionLiteButton& option = d->metricOption();
    const NuvoStyle* const style = d->toolkitStyle();
    return style->sizeMetric(NuvoStyle::ArrowAreaSize, &option, this);
}

void NuvoButton::updateArrowSize()
{
    // The order of the conditions matters: the new size is stored even while the button is hidden,
    // and only the request for a new layout depends on visibility.
    if (!d->arrowSizeGiven && Private::change(d->arrowSize, presetArrowSize()) && isVisible())
        updateGeometry();
}

QFont NuvoButton::presetFont() const
{
    if (!qApp)
        return font();
    const int size = d->metric(NuvoStyle::PM_DefaultButtonFontPixelSize);
    // Without a usable size from the style, the application font is returned as it is, without
    // scaling.
    if (size <= 0)
        return QApplication::font();
    QFont preset = font();
    preset.setPixelSize(d->supports.adaptedMetric(size));
    return preset;
}

QFont NuvoButton::textFont() const
{
    return d->supports.textFont(presetFont());
}

void NuvoButton::updateFont()
{
    if (!d->supports.needAutoUpdateFont())
        return;
    // Scaling starts from the stored font each time, not from the current one, so repeated calls
    // don't add up.
    QFont font = d->customFont;
    if (font == KDrawHelper::invalidFont())
        font = textFont();
    else if (font.pixelSize() > 0)
        font.setPixelSize(d->supports.adaptedMetric(font.pixelSize()));
    else
        font.setPointSizeF(d->supports.adaptedMetric(qRound(font.pointSizeF() * 10)) / 10.0);
    if (font != KDrawHelper::invalidFont())
        QWidget::setFont(font);
}

void NuvoButton::updateSizePolicy()
{
    if (d->sizePolicyGiven)
        return;
    // Wrapped text may change the height too, so neither direction is fixed. On a single line the
    // height is fixed, and the width can go below the size hint only if the text may be elided.
    if (d->wordWrap)
        QWidget::setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    else
        QWidget::setSizePolicy(d->textAutoElide ? QSizePolicy::Preferred : QSizePolicy::Minimum,
                               QSizePolicy::Fixed);
}

void NuvoButton::onSizeTypeChanged()
{
    updateFont();
    updateMetricSpacing();
    updateMetricBorderRadius();
    updateArrowSize();
    updateContentsMargins();
}

void NuvoButton::onThemePropertiesRefresh()
{
    updateFont();
}

void NuvoButton::onFontScalingFactorChanged()
{
    updateFont();
}

void NuvoButton::onThemeContentsMarginsChanged(const QMargins&)
{
    adjustSize();
}

void NuvoButton::onFocusBorderStateChanged(bool visible)
{
    d->changeAndUpdate(d->focusBorderVisible, visible);
}

// Default button.

bool NuvoButton::isDefault() const
{
    return d->isDefault;
}

// Changes only the button's own state and emits the signal only on a real change. Telling the
// dialog is left to the callers.
void NuvoButton::resetDefaultState(bool isDefault)
{
    if (!Private::change(d->isDefault, isDefault))
        return;
    update();
    Q_EMIT defaultStateChanged(isDefault);
}

void NuvoButton::setDefault(bool on)
{
    resetDefaultState(on);
    // Necessary even if nothing has changed: the button may have become the default one before it was in the
    // dialog.
    if (d->isDefault)
        tellDialog(enclosingDialog(this), "setMainDefault", this);
}

bool NuvoButton::autoDefault() const
{
    // Until setAutoDefault() is called, the answer is looked up each time, so it follows the
    // button when it moves into or out of a dialog.
    return d->autoDefault == Private::InDialogs ? enclosingDialog(this) != nullptr
                                                : d->autoDefault == Private::On;
}

void NuvoButton::setAutoDefault(bool on)
{
    if (!Private::change(d->autoDefault, int(on)))
        return;
    update();
    updateGeometry();
}

void NuvoButton::focusInEvent(QFocusEvent* event)
{
    // A popup, such as the button's own menu, takes and returns the focus with PopupFocusReason.
    // Both focus handlers ignore that, so the default button stays the same while a menu is open.
    if (event->reason() != Qt::PopupFocusReason && autoDefault() && !d->isDefault) {
        resetDefaultState(true);
        tellDialog(qobject_cast<QDialog*>(window()), "setDefault", this);
    }
    // QAbstractButton would take Tab focus from the other checkable buttons of the group. Going
    // straight to QWidget leaves them all reachable.
    if (group() && !d->groupFocusExclusive)
        QWidget::focusInEvent(event);
    else
        QAbstractButton::focusInEvent(event);
}

void NuvoButton::focusOutEvent(QFocusEvent* event)
{
    if (event->reason() != Qt::PopupFocusReason && autoDefault() && d->isDefault) {
        resetDefaultState(false);
        // The dialog may make this button the default one again.
        tellDialog(qobject_cast<QDialog*>(window()), "setDefault", nullptr);
    }
    QAbstractButton::focusOutEvent(event);
}

void NuvoButton::keyPressEvent(QKeyEvent* event)
{
    const bool isReturn = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // The event stays accepted, so Return doesn't travel on to the dialog, which could press its
    // default button as well.
    if (isReturn && (autoDefault() || d->isDefault))
        click();
    else
        QAbstractButton::keyPressEvent(event);
}

// Turning icon.

bool NuvoButton::runIconMorph(bool run)
{
    return run ? d->supports.runMorph(TurnProperty, TurnDuration, QEasingCurve::Linear, true, true, 0.0)
               : d->supports.stopMorph(TurnProperty, false);
}

double NuvoButton::iconRotation() const
{
    constexpr double fullTurn = 360;
    // The property holds the part of a turn that is done: 0.25 gives 90 degrees. Before the first
    // run it is unset, which reads as 0.
    return d->iconAutoRotatable ? fullTurn * property(TurnProperty).toDouble() : d->iconRotation;
}

void NuvoButton::setIconAutoRotatable(bool rotatable)
{
    // For a hidden button the setting is only stored, and showEvent() starts the turning later.
    if (!Private::change(d->iconAutoRotatable, rotatable) || !isVisible())
        return;
    update();
    runIconMorph(rotatable);
}

void NuvoButton::showEvent(QShowEvent* event)
{
    QAbstractButton::showEvent(event);
    if (d->iconAutoRotatable)
        runIconMorph(true);
}

void NuvoButton::hideEvent(QHideEvent* event)
{
    QAbstractButton::hideEvent(event);
    if (d->iconAutoRotatable)
        runIconMorph(false);
}

#include "moc_NuvoButton.cpp"
