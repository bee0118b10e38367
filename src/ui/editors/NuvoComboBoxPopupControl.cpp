#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/draw/Scaling.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/popups/NuvoToolTip.h"

#include <QLabel>

// Popup and tool tip.

NuvoComboBoxPopup* NuvoComboBox::newPopup()
{
    return new NuvoComboBoxPopup(this);
}

void NuvoComboBox::ensurePopupContainer()
{
    if (d->popup)
        return;
    NuvoComboBoxPopup* const popup = newPopup();
    d->popup = popup;
    if (!popup)
        return;
    popup->setLayoutDirection(layoutDirection());
    popup->setBoundToScreen(d->popupBoundToScreen);
    popup->setBoundToScreenPolicy(d->popupToScreenPolicy);
    popup->setSizePolicy(d->popupSizePolicy);
    popup->themeSupports()->setUseQtStyle(d->supports.useQtStyle());
    connect(popup, &NuvoComboBoxPopup::itemSelected, this, &NuvoComboBox::_q_itemSelected);
    connect(popup, &NuvoComboBoxPopup::resetToolTip, this, &NuvoComboBox::_q_resetToolTip);
}

bool NuvoComboBox::Private::isPopupVisible() const
{
    return popup && popup->isVisible();
}

void NuvoComboBox::showPopup()
{
    // An empty list opens only if it has a text to show.
    if ((d->popup ? d->popup->rowCount() : count()) == 0 &&
        (d->supports.useQtStyle() || (!isPopupLoading() && popupEmptyPlaceholderText().isEmpty())))
        return;
    ensurePopupContainer();
    if (!d->popup)
        return;
    const bool wasVisible = d->popup->isVisible();
    d->popup->raise();
    d->popup->updateCurrentView();
    d->popup->show();
    d->popup->update();
    if (!wasVisible)
        d->popup->noteOpened();
}

void NuvoComboBox::hidePopup()
{
    if (!d->isPopupVisible())
        return;
    d->popup->hide();
    setAttribute(Qt::WA_UnderMouse, false);
}

void NuvoComboBox::Private::openByPress(const QPoint& globalPosition)
{
    const QPointer<NuvoComboBox> alive = box;
    box->showPopup();
    if (alive && popup)
        popup->noteOpeningPress(globalPosition);
}

QWidget* NuvoComboBox::popup() const
{
    return d->popup;
}

NuvoThemeSupports* NuvoComboBox::popupThemeSupports() const
{
    return d->popup ? d->popup->themeSupports() : nullptr;
}

void NuvoComboBox::setThemeName(const QString& themeClass)
{
    if (d->popup)
        d->popup->setThemeName(themeClass);
}

void NuvoComboBox::Private::updatePopupPosition()
{
    if (!popup)
        return;
    if (popup->sizePolicy() != popupSizePolicy)
        popup->setSizePolicy(popupSizePolicy);
    if (isPositionPending || !popup->isVisible())
        return;
    isPositionPending = true;
    QMetaObject::invokeMethod(
        popup,
        [this] {
            isPositionPending = false;
            popup->updatePosition();
        },
        Qt::QueuedConnection);
}

void NuvoComboBox::Private::updatePopupViewContentsMargins()
{
    if (popup)
        popup->updateViewContentsMargins();
}

QSize NuvoComboBox::popupFixedSize() const
{
    return d->popupFixedSize;
}

void NuvoComboBox::setPopupFixedSize(const QSize& size)
{
    d->popupFixedSize = size;
}

void NuvoComboBox::setPopupFixedWidth(int width)
{
    d->popupFixedSize.setWidth(width);
}

void NuvoComboBox::setPopupFixedHeight(int height)
{
    d->popupFixedSize.setHeight(height);
}

QSize NuvoComboBox::popupMinimumSize() const
{
    return d->popupMinimumSize;
}

void NuvoComboBox::setPopupMinimumSize(const QSize& size)
{
    d->popupMinimumSize = size;
}

void NuvoComboBox::setPopupMinimumWidth(int width)
{
    d->popupMinimumSize.setWidth(width);
}

void NuvoComboBox::setPopupMinimumHeight(int height)
{
    d->popupMinimumSize.setHeight(height);
}

QSize NuvoComboBox::popupMaximumSize() const
{
    return d->popupMaximumSize;
}

void NuvoComboBox::setPopupMaximumSize(const QSize& size)
{
    if (size.isValid())
        d->popupMaximumSize = size;
}

void NuvoComboBox::setPopupMaximumWidth(int width)
{
    d->popupMaximumSize.setWidth(width);
}

void NuvoComboBox::setPopupMaximumHeight(int height)
{
    d->popupMaximumSize.setHeight(height);
}

Qt::AlignmentFlag NuvoComboBox::popupAlignment() const
{
    return d->popupAlignment;
}

void NuvoComboBox::setPopupAlignment(const Qt::AlignmentFlag& alignment)
{
    d->popupAlignment = alignment;
}

QSizePolicy NuvoComboBox::popupSizePolicy() const
{
    return d->popupSizePolicy;
}

void NuvoComboBox::setPopupSizePolicy(const QSizePolicy& policy)
{
    setPopupSizePolicy(policy.horizontalPolicy(), policy.verticalPolicy());
}

void NuvoComboBox::setPopupSizePolicy(const QSizePolicy::Policy& horizontal,
                                      const QSizePolicy::Policy& vertical)
{
    if (horizontal == d->popupSizePolicy.horizontalPolicy() &&
        vertical == d->popupSizePolicy.verticalPolicy())
        return;
    d->popupSizePolicy.setHorizontalPolicy(horizontal);
    d->popupSizePolicy.setVerticalPolicy(vertical);
    d->updatePopupPosition();
}

bool NuvoComboBox::popupBoundToScreen() const
{
    return d->popupBoundToScreen;
}

void NuvoComboBox::setPopupBoundToScreen(bool bound)
{
    d->popupBoundToScreen = bound;
    if (d->popup)
        d->popup->setBoundToScreen(bound);
}

NuvoComboBox::PopupBoundToScreenPolicy NuvoComboBox::popupBoundToScreenPolicy() const
{
    return d->popupToScreenPolicy;
}

void NuvoComboBox::setPopupToScreenPolicy(PopupBoundToScreenPolicy policy)
{
    d->popupToScreenPolicy = policy;
    if (d->popup)
        d->popup->setBoundToScreenPolicy(policy);
}

bool NuvoComboBox::popupUsingFloatingScrollBar() const
{
    return d->popupFloatingScrollBar;
}

void NuvoComboBox::setPopupUseFloatingScrollBar(bool floating)
{
    if (floating == d->popupFloatingScrollBar)
        return;
    d->popupFloatingScrollBar = floating;
    d->updatePopupViewContentsMargins();
}

bool NuvoComboBox::isPopupLoading() const
{
    return d->popup && d->popup->isLoading();
}

void NuvoComboBox::setPopupLoading(bool loading)
{
    ensurePopupContainer();
    if (d->popup)
        d->popup->setLoading(loading);
}

QString NuvoComboBox::popupLoadingText() const
{
    return d->popup ? d->popup->loadingText() : QString();
}

void NuvoComboBox::setPopupLoadingText(const QString& text)
{
    ensurePopupContainer();
    if (d->popup)
        d->popup->setLoadingText(text);
}

QString NuvoComboBox::popupEmptyPlaceholderText() const
{
    return d->popup ? d->popup->placeholderText() : QString();
}

void NuvoComboBox::setPopupEmptyPlaceholderText(const QString& text)
{
    if (!text.isEmpty())
        ensurePopupContainer();
    if (d->popup)
        d->popup->setPlaceholderText(text);
}

// Tool tip.

NuvoComboBox::ToolTipPolicy NuvoComboBox::toolTipPolicy() const
{
    return d->toolTipPolicy;
}

void NuvoComboBox::setToolTipPolicy(const ToolTipPolicy& policy)
{
    d->toolTipPolicy = policy;
}

QString NuvoComboBox::toolTipDefaultText() const
{
    return d->toolTipText;
}

void NuvoComboBox::setToolTipDefaultText(const QString& text)
{
    d->toolTipText = text;
}

void NuvoComboBox::setUseDefaultToolTip(bool use)
{
    d->usesToolTipText = use;
}

int NuvoComboBox::toolTipWakeUpTimeout() const
{
    return d->toolTipDelay;
}

void NuvoComboBox::setToolTipWakeUpTimeout(int milliseconds)
{
    if (milliseconds == d->toolTipDelay)
        return;
    d->toolTipDelay = milliseconds;
    d->stopToolTipTimer();
}

void NuvoComboBox::Private::stopToolTipTimer()
{
    if (toolTipTimer)
        box->killTimer(std::exchange(toolTipTimer, 0));
}

void NuvoComboBox::scheduleShowToolTip()
{
    if (d->toolTipDelay == 0)
        showToolTip();
    else if (!d->toolTipTimer)
        d->toolTipTimer = startTimer(d->toolTipDelay, Qt::CoarseTimer);
}

void NuvoComboBox::onToolTipWakeUpTimerTimeout()
{
    showToolTip();
}

void NuvoComboBox::Private::ensureToolTipWidget()
{
    if (toolTip)
        return;
    toolTip = new NuvoToolTip(box);
    toolTip->setObjectName(QStringLiteral("comboBoxToolTip"));
    toolTip->setProperty("qtspyName", toolTip->objectName());
    toolTip->hide();
    toolTip->setArrowDisplay(true);
    toolTip->setDefaultCloseBtnVisible(false);
    toolTip->setHoverOnlyDisplayMode(false, -1);
    toolTip->setPopupDirection(NuvoPopupWidget::PD_ToTop, true, 0, 0);
    toolTip->setAnchorOffset(Scaling::dpiScaledPoint(0, -4));
    // The first text creates the label, which must show items as plain text, because users may have typed
    // them.
    toolTip->setDefaultText(QStringLiteral("-"));
    for (QLabel* const label : toolTip->findChildren<QLabel*>())
        label->setTextFormat(Qt::PlainText);
}

void NuvoComboBox::showToolTip()
{
    if (!window()->isActiveWindow() || d->toolTipPolicy == ToolTipPolicy(NoToolTip) || d->editor ||
        d->isPopupVisible())
        return;
    const QString text = currentText();
    const bool hasOwnText = !d->usesToolTipText && !text.isEmpty();
    if (hasOwnText) {
        const KStyleOptionLiteComboBox option = d->filledOption();
        if (option.fontMetrics.elidedText(text, Qt::ElideRight, option.textRect.width()) == text)
            return;
    }
    const QString shown = hasOwnText ? text : d->toolTipText;
    if (shown.isEmpty())
        return;
    d->ensureToolTipWidget();
    if (d->toolTip->isVisible())
        return;
    d->toolTip->setDefaultText(shown);
    d->toolTip->popup(this, true, false, false);
}

void NuvoComboBox::_q_resetToolTip()
{
    if (d->toolTip)
        d->toolTip->hide();
}

void NuvoComboBox::leaveEvent(QEvent* event)
{
    d->stopToolTipTimer();
    d->isArrowHovered = false;
    update();
    QWidget::leaveEvent(event);
    _q_resetToolTip();
}
