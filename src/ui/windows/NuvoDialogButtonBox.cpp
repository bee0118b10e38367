/*
 * Fills a QDialogButtonBox with the toolkit's buttons instead of Qt's and keeps its own map from
 * standard button to created button. Lookups are answered from that map, while the base class
 * still arranges the buttons by role. When the box is shown, it makes its first accepting button
 * the default one if there is none yet, and each change of default restyles the buttons. Several
 * methods hide non-virtual ones of QDialogButtonBox, so calls through a pointer to the base class
 * bypass the map.
 */
#include "ui/windows/NuvoDialogButtonBox.h"

#include "ui/controls/EnclosingDialog.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMetric.h"

#include <QEvent>
#include <QLayout>
#include <QMap>
#include <QPointer>
#include <QPushButton>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformdialoghelper.h>
#include <qpa/qplatformtheme.h>

struct NuvoDialogButtonBox::Private
{
    // A button can be deleted elsewhere, which leaves a null entry here. Loops over the map
    // therefore have to check each pointer.
    QMap<StandardButton, QPointer<NuvoButton>> buttons;
    QSize buttonSize;
};

namespace {

constexpr QStyle::PixelMetric BoxSpacing = QStyle::PixelMetric(QStyle::PM_CustomBase + 28);
const QString MajorClass = QStringLiteral("NuvoButton_Text_Major");
const QString AssistClass = QStringLiteral("NuvoButton_Text_Assist");

const struct
{
    QDialogButtonBox::StandardButton button;
    const char* name;
} SpyNames[] = {{QDialogButtonBox::Ok, "Ok"},     {QDialogButtonBox::Save, "Save"},
                {QDialogButtonBox::Open, "Open"}, {QDialogButtonBox::Yes, "Yes"},
                {QDialogButtonBox::No, "No"},     {QDialogButtonBox::Cancel, "Cancel"}};

const NuvoStyle* toolkitStyle(const QWidget* widget)
{
    return sizingStyle(widget->style());
}

} // namespace

NuvoDialogButtonBox::NuvoDialogButtonBox(QWidget* parent)
    : QDialogButtonBox(parent)
    , d(std::make_unique<Private>())
{
    const NuvoStyle* const style = toolkitStyle(this);
    setSpacing(style->pixelMetric(BoxSpacing, nullptr, this));
}

NuvoDialogButtonBox::~NuvoDialogButtonBox() = default;

void NuvoDialogButtonBox::setStandardButtons(StandardButtons buttons)
{
    // Each standard button is one bit, so the shift visits them one by one. Ok | Cancel adds two
    // buttons, and bits outside the range are ignored.
    for (int which = FirstButton; which <= LastButton; which <<= 1) {
        if (buttons & which)
            addNuvoButton(StandardButton(which));
    }
}

void NuvoDialogButtonBox::addNuvoButton(StandardButton which)
{
    NuvoButton* const button = createButton();
    if (!button)
        return;
    // Only Ok starts with the major look. onButtonDefaultStateChanged() may later hand it to
    // another button.
    const QString themeClass = which == Ok ? MajorClass : AssistClass;
    if (KDrawHelper::hasThemeClass(themeClass))
        button->setProperty("themeClassName", themeClass);
    else
        button->enforceGeneralStyle(true);
    for (const auto& [standard, name] : SpyNames) {
        if (standard == which)
            button->setProperty("qtspyName", name);
    }
    if (const QPlatformTheme* const theme = QGuiApplicationPrivate::platformTheme())
        button->setText(theme->standardButtonText(which));
    // The cast relies on both enumerations having the same values. The role decides where the base
    // class places the button and whether acceptButtons() finds it: Ok gets AcceptRole, Cancel
    // RejectRole.
    addButton(button,
              ButtonRole(QPlatformDialogHelper::buttonRole(QPlatformDialogHelper::StandardButton(which))));
    // If the same standard button is added twice, both stay in the box, but lookups find the later
    // one.
    d->buttons[which] = button;
}

NuvoButton* NuvoDialogButtonBox::createButton()
{
    auto* const button = new NuvoButton(this, NuvoThemeSupports::ST_Custom);
    connect(button, &NuvoButton::defaultStateChanged, this,
            &NuvoDialogButtonBox::onButtonDefaultStateChanged);
    // A size set by setButtonSize() also applies to buttons created later. Otherwise the style
    // gives only a lower limit.
    if (d->buttonSize.isValid()) {
        button->setFixedSize(d->buttonSize);
    } else if (const NuvoStyle* const style = toolkitStyle(this)) {
        // Longer texts, as in many languages, make the button wider.
        button->setMinimumSize(style->sizeMetric(NuvoStyle::DialogButtonSize, nullptr, this));
    }
    return button;
}

NuvoButton* NuvoDialogButtonBox::button(StandardButton which) const
{
    return d->buttons.value(which);
}

QDialogButtonBox::StandardButton NuvoDialogButtonBox::standardButton(QAbstractButton* button) const
{
    for (auto entry = d->buttons.cbegin(); entry != d->buttons.cend(); ++entry) {
        // Without the null check, a null argument would match the entry of a deleted button.
        if (button && *entry == button)
            return entry.key();
    }
    return NoButton;
}

// Only AcceptRole counts, so a Yes button, which has YesRole, isn't included.
QList<QAbstractButton*> NuvoDialogButtonBox::acceptButtons() const
{
    QList<QAbstractButton*> accepting;
    for (QAbstractButton* const button : buttons()) {
        if (buttonRole(button) == AcceptRole)
            accepting.append(button);
    }
    return accepting;
}

void NuvoDialogButtonBox::removeButton(NuvoButton* button)
{
    for (auto entry = d->buttons.begin(); entry != d->buttons.end();)
        entry = *entry == button ? d->buttons.erase(entry) : std::next(entry);
    QDialogButtonBox::removeButton(button);
}

void NuvoDialogButtonBox::clear()
{
    d->buttons.clear();
    QDialogButtonBox::clear();
}

// Without standard buttons the size is invalid, even if one was set. Otherwise the set size is
// returned, or else the current size of the first button that still exists, in the order of the
// enumeration's values.
QSize NuvoDialogButtonBox::buttonSize() const
{
    if (d->buttons.isEmpty())
        return QSize();
    if (d->buttonSize.isValid())
        return d->buttonSize;
    for (const auto& button : qAsConst(d->buttons)) {
        if (button)
            return button->size();
    }
    return QSize();
}

void NuvoDialogButtonBox::setButtonSize(const QSize& size)
{
    if (!size.isValid() || size == d->buttonSize)
        return;
    d->buttonSize = size;
    for (const auto& button : qAsConst(d->buttons)) {
        if (button)
            button->setFixedSize(size);
    }
}

int NuvoDialogButtonBox::spacing() const
{
    return layout() ? layout()->spacing() : 0;
}

void NuvoDialogButtonBox::setSpacing(int spacing)
{
    if (layout())
        layout()->setSpacing(spacing);
}

bool NuvoDialogButtonBox::event(QEvent* event)
{
    if (event->type() == QEvent::Show)
        resolveDefaultButton();
    return QDialogButtonBox::event(event);
}

// Looks through the whole enclosing dialog, so a second box there respects the choice of the
// first. In a NuvoDialog, adoptMainDefault() picks the result up in showEvent().
void NuvoDialogButtonBox::resolveDefaultButton()
{
    // For an empty list, value(0) is null, and the cast passes that on.
    auto* const first = qobject_cast<NuvoButton*>(acceptButtons().value(0));
    if (!first)
        return;
    const QDialog* const dialog = enclosingDialog(this);
    const QWidget* const place = dialog ? dialog : static_cast<const QWidget*>(this);
    for (const NuvoButton* const button : place->findChildren<NuvoButton*>()) {
        if (button->isDefault())
            return;
    }
    for (const QPushButton* const button : place->findChildren<QPushButton*>()) {
        // Outside a dialog, the default state of Qt's push buttons is not taken into account.
        if (dialog && button->isDefault())
            return;
    }
    first->setDefault(true);
}

void NuvoDialogButtonBox::onButtonDefaultStateChanged(bool isDefault)
{
    // sender() is null unless a signal led here, so a direct call has no effect.
    const auto* const button = qobject_cast<NuvoButton*>(sender());
    if (!isDefault || !button || !button->autoDefault())
        return;
    // The button that becomes default restyles the whole box, which is why losing the state needs
    // no handling. If Cancel becomes default, it gets the major class and Ok the assisting one.
    for (QAbstractButton* const other : buttons())
        other->setProperty("themeClassName", other == button ? MajorClass : AssistClass);
}

#include "moc_NuvoDialogButtonBox.cpp"
