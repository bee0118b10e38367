#include "ui/popups/NuvoContentMsgBarPrivate.h"

#include "ui/controls/NuvoCloseButton.h"

// Default button, which is beside the close button.

QString NuvoContentMsgBar::defaultButtonThemeClass() const
{
    switch (d->iconType) {
    case T_Warning:
        return "NuvoButton_Text_Warning";
    case T_Critical:
        return "NuvoButton_Text_Error";
    case T_Question:
    case T_Success:
        return "NuvoButton_Text_Success";
    default:
        return "NuvoButton_Status";
    }
}

void NuvoContentMsgBar::ensureDefaultButton()
{
    if (d->button)
        return;
    ensureButtonGroup();
    d->button = new KContentMsgButton(this);
    d->button->setProperty("qtspyName", "msgBar_defaultBtn");
    connect(d->button, &NuvoButton::clicked, this, &NuvoContentMsgBar::defaultBtnClicked);
    restyleDefaultButton();
    if (auto* const row = qobject_cast<QBoxLayout*>(buttonGroup()->layout()))
        row->insertWidget(0, d->button, 0, Qt::AlignRight | Qt::AlignVCenter);
    setTabOrder(d->button, closeButton());
    d->button->show();
    updateButtonGroup();
    updateMainLayoutContentsMargins();
}

void NuvoContentMsgBar::restyleDefaultButton()
{
    // The classes for buttons without a background are also used elsewhere.
    const QString own = defaultButtonThemeClass() + "_Of_" + staticMetaObject.className();
    const QString themeClass = KDrawHelper::hasThemeClass(own) ? own : defaultButtonThemeClass();
    d->button->setText(d->buttonText);
    d->button->applyThemeClass(themeClass);
    d->button->setTextOnly(d->buttonType == T_TextButton, themeClass, "background");
    updateButtonFont();
}

// Gives the button the font of the message, which follows the user's text size.
void NuvoContentMsgBar::updateButtonFont()
{
    if (d->button && defaultContent())
        d->button->getThemeSupports()->setExplicitTextFont(defaultContent()->textLabel()->font());
}

QString NuvoContentMsgBar::defaultButtonText() const
{
    return d->buttonText;
}

void NuvoContentMsgBar::setDefaultButtonText(const QString& text)
{
    d->buttonText = text;
    if (!d->button)
        return;
    d->button->setText(text);
    updateButtonGroup();
    updateMainLayoutContentsMargins();
}

bool NuvoContentMsgBar::addDefaultButton(const QString& text, ButtonType type)
{
    setDefaultButtonText(text);
    setDefaultButtonType(type);
    if (mainLayout())
        ensureDefaultButton();
    return true;
}

NuvoContentMsgBar::ButtonType NuvoContentMsgBar::dafaultButtonType() const
{
    return d->buttonType;
}

void NuvoContentMsgBar::setDefaultButtonType(ButtonType type)
{
    if (type == d->buttonType)
        return;
    d->buttonType = type;
    if (!d->button)
        return;
    restyleDefaultButton();
    updateButtonGroup();
    if (isVisible())
        tryAdjustSelfSize();
}

NuvoButton* NuvoContentMsgBar::defaultButton() const
{
    return d->button;
}

// Deletes the button later, because its own click may be the reason.
bool NuvoContentMsgBar::removeDefaultButton()
{
    if (!d->button)
        return false;
    d->button->hide();
    d->button->deleteLater();
    d->button = nullptr;
    updateButtonGroup();
    updateMainLayoutContentsMargins();
    return true;
}

bool NuvoContentMsgBar::operationButtonVisible() const
{
    return d->button && d->button->isVisible();
}

void NuvoContentMsgBar::setOperationButtonVisible(bool visible)
{
    if (d->button)
        d->button->setVisible(visible);
    updateButtonGroup();
    updateMainLayoutContentsMargins();
}

// Widgets added by the caller, in their order after the message.

bool NuvoContentMsgBar::injectCustomWidget(QWidget* widget)
{
    QBoxLayout* const layout = mainLayout();
    if (!widget || !layout || hasCustomWidget(widget) || layout->indexOf(widget) >= 0)
        return false;
    const QWidget* before = nullptr;
    if (!d->customWidgets.isEmpty())
        before = d->customWidgets.last();
    else if (!d->button && d->alignType == T_AlignCenter)
        before = contentWidget();

    const int index = before ? layout->indexOf(const_cast<QWidget*>(before)) : -1;
    if (index >= 0)
        d->customWidgets.append(widget);
    layout->insertWidget(index >= 0 ? index + 1 : -1, widget, 0, Qt::AlignVCenter);
    return true;
}

bool NuvoContentMsgBar::extractCustomWidget(QWidget* widget)
{
    d->customWidgets.removeAll(widget);
    if (!widget || !mainLayout() || mainLayout()->indexOf(widget) < 0)
        return false;
    mainLayout()->removeWidget(widget);
    return true;
}

bool NuvoContentMsgBar::replaceCustomWidget(QWidget* old, QWidget* widget)
{
    const int index = old && widget && mainLayout() ? mainLayout()->indexOf(old) : -1;
    if (index < 0)
        return false;
    mainLayout()->insertWidget(index, widget, 0, Qt::AlignVCenter);
    const int known = d->customWidgets.indexOf(old);
    if (known >= 0)
        d->customWidgets[known] = widget;
    mainLayout()->removeWidget(old);
    return true;
}

bool NuvoContentMsgBar::hasCustomWidget(QWidget* widget) const
{
    return d->customWidgets.contains(widget);
}
