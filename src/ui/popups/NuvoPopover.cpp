/*
 * Puts a content widget, created on first use, into a popup of fixed width and forwards titles,
 * texts, icons and buttons to it. A setter makes sure that the content exists, changes it and then
 * calls updateContent(), which fits the popup again. Reading the title, text or icon doesn't
 * create the content, but buttons() does.
 */
#include "ui/popups/NuvoPopover.h"

#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoPopoverContentWidget.h"

#include <QAbstractButton>

NuvoPopover::NuvoPopover(QWidget* parent, Qt::WindowFlags flags)
    : NuvoPopupWidget(parent, flags)
{
    fitWidth();
}

NuvoPopover::~NuvoPopover() = default;

// Sets the panel's width. An arrow at the side doesn't make the panel narrower.
void NuvoPopover::fitWidth()
{
    constexpr int panelWidth = 320;
    const QMargins shadow = shadowMarginsHint();
    // The shadow lies outside the panel, so it is added. With a scale of 1 and shadows of 10 at
    // both sides, the window is 320 + 10 + 10 = 340 wide.
    const int width = scaledForText(panelWidth) + shadow.left() + shadow.right();
    if (minimumWidth() != width || maximumWidth() != width)
        setFixedWidth(width);
}

void NuvoPopover::ensureDefaultContent()
{
    if (m_content)
        return;
    m_content = new NuvoPopoverContentWidget(this);
    setContentWidget(m_content);
}

// The base class places its button group beside the widget returned here, and so uses this label
// instead of its own.
QWidget* NuvoPopover::titleWidget() const
{
    return m_content ? m_content->titleLabel() : nullptr;
}

QWidget* NuvoPopover::defaultContentWidget() const
{
    return m_content ? m_content->textLabel() : nullptr;
}

QString NuvoPopover::title() const
{
    return titleWidget() ? m_content->titleLabel()->text() : QString();
}

void NuvoPopover::setTitle(const QString& title)
{
    ensureDefaultContent();
    m_content->setTitle(title);
    updateContent();
}

QString NuvoPopover::defaultText() const
{
    return defaultContentWidget() ? m_content->textLabel()->text() : QString();
}

void NuvoPopover::setDefaultText(const QString& text)
{
    ensureDefaultContent();
    updateAccessibleName(text);
    m_content->setText(text);
    updateContent();
}

QIcon NuvoPopover::icon() const
{
    return m_content && m_content->iconWidget() ? m_content->iconWidget()->icon() : QIcon();
}

void NuvoPopover::setIcon(const QIcon& icon)
{
    ensureDefaultContent();
    m_content->setIcon(icon);
    updateContent();
}

void NuvoPopover::setIcon(EmbededIcon icon)
{
    // A null icon hides an icon that is already shown.
    if (icon != EmbededIcon_Info)
        setIcon(QIcon());
    else if (!themeClassName().isEmpty())
        setIcon(KDrawHelper::loadIcon("reminder_surface_information", this, KDrawHelper::IconDimensionLarge));
    else
        setIcon(style()->standardIcon(QStyle::SP_MessageBoxInformation));
}

QList<QAbstractButton*> NuvoPopover::buttons()
{
    ensureDefaultContent();
    // Later calls return the same buttons, because defaults are only created for an empty list.
    if (m_content->buttons().isEmpty()) {
        m_content->addDefaultButtons();
        updateContent();
    }
    return m_content->buttons();
}

void NuvoPopover::setButtons(const QList<QAbstractButton*>& buttons)
{
    // An empty list leaves the present buttons as they are.
    if (buttons.isEmpty())
        return;
    ensureDefaultContent();
    m_content->setButtons(buttons);
    updateContent();
}

void NuvoPopover::addButton(QAbstractButton* button)
{
    if (!button)
        return;
    ensureDefaultContent();
    m_content->addButton(button);
    updateContent();
}

void NuvoPopover::removeButton(QAbstractButton* button)
{
    // Null and buttons that aren't in the row are ignored.
    if (button && m_content && m_content->buttons().contains(button))
        m_content->removeButton(button);
}

void NuvoPopover::resizeEvent(QResizeEvent* event)
{
    // The right position depends on the size, so each resize places the popup again.
    NuvoPopupWidget::resizeEvent(event);
    reAnchor();
}

void NuvoPopover::tryAdjustSelfSize()
{
    // The width must be set first, because the base class derives the height of wrapped text from
    // it.
    fitWidth();
    NuvoPopupWidget::tryAdjustSelfSize();
}

void NuvoPopover::onThemePropertiesRefresh()
{
    NuvoPopupWidget::onThemePropertiesRefresh();
    if (m_content)
        m_content->updateThemeClasses();
}

#include "moc_NuvoPopover.cpp"
