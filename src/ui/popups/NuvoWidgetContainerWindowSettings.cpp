#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/NuvoWidgetContainerWindowPrivate.h"

// Default content.

QString NuvoWidgetContainerWindow::defaultText() const
{
    return d->defaultContent ? d->defaultContent->text() : QString();
}

void NuvoWidgetContainerWindow::setDefaultText(const QString& text)
{
    ensureDefaultContent();
    if (!d->defaultContent)
        return;
    updateAccessibleName(text);
    const int length = d->defaultContent->textContentLength();
    d->defaultContent->setText(text);
    if (d->defaultContent->textContentLength() != length)
        adjustDefaultContentSize();
}

void NuvoWidgetContainerWindow::updateAccessibleName(const QString& text)
{
    if (accessibleName().isEmpty() || accessibleName() == defaultText())
        setAccessibleName(text);
}

QIcon NuvoWidgetContainerWindow::defaultIcon() const
{
    return d->defaultContent ? d->defaultContent->icon() : QIcon();
}

void NuvoWidgetContainerWindow::setDefaultIcon(const QIcon& icon)
{
    ensureDefaultContent();
    if (!d->defaultContent)
        return;
    const bool isFirst = d->defaultContent->icon().isNull() && !icon.isNull();
    d->defaultContent->setIcon(icon);
    if (isFirst)
        adjustDefaultContentSize();
}

QSize NuvoWidgetContainerWindow::defaultIconSize() const
{
    return d->defaultContent ? d->defaultContent->iconSize() : QSize();
}

void NuvoWidgetContainerWindow::setDefaultIconSize(const QSize& size)
{
    ensureDefaultContent();
    if (!d->defaultContent || size == d->defaultContent->iconSize())
        return;
    d->defaultContent->setIconSize(size);
    adjustDefaultContentSize();
}

int NuvoWidgetContainerWindow::defaultTextAreaWidth() const
{
    return d->defaultContent ? d->defaultContent->textAreaWidth() : 0;
}

void NuvoWidgetContainerWindow::setDefaultTextAreaWidth(int width)
{
    ensureDefaultContent();
    d->isTextWrapped = false; // from now on, the caller sets the width
    if (!d->defaultContent || width == d->defaultContent->textAreaWidth())
        return;
    d->defaultContent->setTextAreaWidth(width);
    adjustDefaultContentSize();
}

int NuvoWidgetContainerWindow::iconTextSpacing() const
{
    return d->defaultContent ? d->defaultContent->spacing() : 0;
}

void NuvoWidgetContainerWindow::setIconTextSpacing(int spacing)
{
    ensureDefaultContent();
    if (!d->defaultContent)
        return;
    d->defaultContent->setSpacing(spacing);
    adjustDefaultContentSize();
}

bool NuvoWidgetContainerWindow::wordWrap() const
{
    return d->defaultContent && d->defaultContent->wordWrap();
}

void NuvoWidgetContainerWindow::setWordWrap(bool wrap)
{
    ensureDefaultContent();
    if (d->defaultContent)
        d->defaultContent->setWordWrap(wrap);
}

bool NuvoWidgetContainerWindow::defaultContentShrinkable() const
{
    return d->defaultContent && d->defaultContent->shrinkable();
}

void NuvoWidgetContainerWindow::setDefaultContentShrinkable(bool shrinkable)
{
    ensureDefaultContent();
    if (d->defaultContent)
        d->defaultContent->setShrinkable(shrinkable);
}

bool NuvoWidgetContainerWindow::defaultCloseBtnVisible() const
{
    return d->closeButton && d->closeButton->isVisible();
}

void NuvoWidgetContainerWindow::setDefaultCloseBtnVisible(bool visible)
{
    if (visible)
        ensureCloseButton();
    if (!d->closeButton)
        return;
    d->closeButton->setVisible(visible);
    if (visible)
        setAttribute(Qt::WA_TransparentForMouseEvents, false);
    updateButtonGroup();
    onCloseButtonVisibleChanged();
}

// Panel.

int NuvoWidgetContainerWindow::spacing() const
{
    return d->supports.spacing();
}

void NuvoWidgetContainerWindow::setSpacing(int spacing)
{
    d->supports.setSpacing(spacing, false);
    if (d->mainLayout)
        d->mainLayout->setSpacing(spacing);
    adjustDefaultContentSize();
}

int NuvoWidgetContainerWindow::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoWidgetContainerWindow::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius);
}

int NuvoWidgetContainerWindow::shadowThickness() const
{
    return d->shadowThickness >= 0 ? d->shadowThickness : scaledHint(themeClassName(), "shadow-blur-radius");
}

void NuvoWidgetContainerWindow::setShadowThickness(int thickness)
{
    d->shadowThickness = thickness;
}

bool NuvoWidgetContainerWindow::hasShadow() const
{
    return shadowThickness() > 0;
}

// Anchor and related window.

QPoint NuvoWidgetContainerWindow::anchorOffset() const
{
    return d->anchorOffset;
}

void NuvoWidgetContainerWindow::setAnchorOffset(const QPoint& offset)
{
    if (offset == d->anchorOffset)
        return;
    d->anchorOffset = offset;
    doAnchorOffsetChange();
}

bool NuvoWidgetContainerWindow::isAnchorEnabled() const
{
    return d->anchor && d->anchor->isEnabled();
}

bool NuvoWidgetContainerWindow::isAnchorVisible() const
{
    return d->anchor && d->anchor->isVisible();
}

QWidget* NuvoWidgetContainerWindow::immutableRelatedWindow() const
{
    return d->relatedWindow;
}

void NuvoWidgetContainerWindow::setImmutableRelatedWindow(QWidget* widget)
{
    if (!widget)
        return;
    d->relatedWindow = widget->window();
    d->watchRelatedWindow();
}

// Opacity.

double NuvoWidgetContainerWindow::windowOpacity() const
{
    return isWindow() ? QWidget::windowOpacity() : d->painterOpacity;
}

void NuvoWidgetContainerWindow::setWindowOpacity(double opacity)
{
    opacity = qBound(0.0, opacity, 1.0);
    if (!isOpacityInnerManaging())
        d->windowOpacity = opacity;
    if (isWindow())
        QWidget::setWindowOpacity(opacity);
    else
        setPainterOpacity(opacity);
}

double NuvoWidgetContainerWindow::painterOpacity() const
{
    return d->painterOpacity;
}

void NuvoWidgetContainerWindow::setPainterOpacity(double opacity)
{
    if (isWindow())
        return;
    d->painterOpacity = qBound(0.0, opacity, 1.0);
    if (d->defaultContent)
        d->defaultContent->setPainterOpacity(d->painterOpacity);
    if (d->buttonGroup) {
        for (NuvoButton* const button : d->buttonGroup->findChildren<NuvoButton*>())
            button->setPainterOpacity(d->painterOpacity);
    }
    update();
}

QString NuvoWidgetContainerWindow::opacityProperty() const
{
    return isWindow() ? QStringLiteral("windowOpacity") : QStringLiteral("painterOpacity");
}

bool NuvoWidgetContainerWindow::isOpacityInnerManaging() const
{
    return false;
}

double NuvoWidgetContainerWindow::requestedOpacity() const
{
    return d->windowOpacity;
}

// Functions for derived classes.

QBoxLayout* NuvoWidgetContainerWindow::mainLayout() const
{
    return d->mainLayout;
}

NuvoContentLabel* NuvoWidgetContainerWindow::defaultContent() const
{
    return d->defaultContent;
}

NuvoCloseButton* NuvoWidgetContainerWindow::closeButton() const
{
    return d->closeButton;
}

QWidget* NuvoWidgetContainerWindow::buttonGroup() const
{
    return d->buttonGroup;
}

QWidget* NuvoWidgetContainerWindow::contentWidget() const
{
    return d->content;
}

QWidget* NuvoWidgetContainerWindow::anchor() const
{
    return d->anchor;
}

void NuvoWidgetContainerWindow::setAnchor(QWidget* anchor)
{
    d->anchor = anchor;
}

QWidget* NuvoWidgetContainerWindow::placementReference() const
{
    if (d->anchor)
        return d->anchor;
    return d->relatedWindow ? d->relatedWindow.data() : parentWidget();
}

bool NuvoWidgetContainerWindow::wasShown() const
{
    return d->wasShown;
}
