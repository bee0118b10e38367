/*
 * Arranges an icon, a title, a text and buttons in three rows of one column. The first value that
 * isn't empty creates a label or the icon, and a later empty value only hides it. Setting the
 * title or the icon also calls placeIcon(), which chooses the icon's row. The buttons are both in
 * a layout and in a guarded list, which addButton() and removeButton() change together.
 */
#include "ui/popups/NuvoPopoverContentWidget.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/NuvoPopover.h"

#include <QHBoxLayout>

namespace {

// Creates a row. If the row itself had an alignment, wrapped text would only get the height of one line.
QBoxLayout* makeRow(int spacing, Qt::Alignment alignment = Qt::Alignment())
{
    auto* const row = new QHBoxLayout;
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(scaled(spacing));
    row->setAlignment(alignment);
    return row;
}

NuvoLabel* makeLabel(QWidget* parent)
{
    auto* const label = new NuvoLabel(parent);
    label->setWordWrap(true);
    // Otherwise, the layout would calculate the height for a line that holds the longest word.
    label->setMinimumWidth(1);
    return label;
}

} // namespace

NuvoPopoverContentWidget::NuvoPopoverContentWidget(NuvoPopover* popover)
    : QWidget(popover)
    , m_popover(popover)
    , m_titleRow(makeRow(8))
    , m_textRow(makeRow(8))
    , m_buttonRow(makeRow(12, Qt::AlignRight | Qt::AlignVCenter))
{
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(scaled(20));
    // The column takes ownership of the rows, which had no parent until now.
    column->addLayout(m_titleRow);
    column->addLayout(m_textRow);
    column->addLayout(m_buttonRow);

    // A widget with an alignment only gets the height that it needs.
    QSizePolicy policy = sizePolicy();
    // Makes an outer layout ask for the height that belongs to a width, since wrapped labels grow
    // when they become narrower.
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
}

void NuvoPopoverContentWidget::setTitle(const QString& title)
{
    if (!m_title && !title.isEmpty()) {
        m_title = makeLabel(this);
        m_title->setFixedLineHeight(scaled(24));
        m_title->setBold(true);
        // The stretch of 1 gives the label the width that the icon, with a stretch of 0, leaves
        // over.
        m_titleRow->addWidget(m_title, 1);
        // The label didn't exist during earlier calls, so its theme class is still missing.
        updateThemeClasses();
    }
    if (!m_title)
        return;
    m_title->setText(title);
    m_title->setVisible(!title.isEmpty());
    // The title may have appeared or vanished, which changes the row that the icon belongs to.
    placeIcon();
}

void NuvoPopoverContentWidget::setText(const QString& text)
{
    if (!m_text && !text.isEmpty()) {
        m_text = makeLabel(this);
        m_textRow->addWidget(m_text, 1);
        updateThemeClasses();
    }
    if (!m_text)
        return;
    m_text->setText(text);
    m_text->setVisible(!text.isEmpty());
}

void NuvoPopoverContentWidget::setIcon(const QIcon& icon)
{
    if (!m_icon && !icon.isNull())
        m_icon = new NuvoIconWidget(this);
    if (!m_icon)
        return;
    m_icon->setIcon(icon);
    m_icon->setVisible(!icon.isNull());
    m_icon->update();
    placeIcon();
}

void NuvoPopoverContentWidget::placeIcon()
{
    if (!m_icon)
        return;
    // With the title "A", the icon is centred in the title row. With an empty title, it moves to
    // the top of the text row, beside the first line.
    const bool hasTitle = m_title && !m_title->text().isEmpty();
    QBoxLayout* const row = hasTitle ? m_titleRow : m_textRow;
    if (row->indexOf(m_icon) >= 0)
        return;
    // The icon may be in either row or in none. Removing it from a row that doesn't hold it has no
    // effect.
    m_titleRow->removeWidget(m_icon);
    m_textRow->removeWidget(m_icon);
    row->insertWidget(0, m_icon, 0, hasTitle ? Qt::AlignVCenter : Qt::AlignTop);
}

void NuvoPopoverContentWidget::updateThemeClasses()
{
    const QString themeClass = m_popover->getThemeClassName();
    if (themeClass.isEmpty())
        return;
    if (m_title)
        m_title->applyThemeClass("Title_Of_" + themeClass);
    if (m_text)
        m_text->applyThemeClass("Content_Of_" + themeClass);
}

QList<QAbstractButton*> NuvoPopoverContentWidget::buttons() const
{
    // Entries whose button was deleted elsewhere are null and are skipped, but they remain in
    // m_buttons.
    QList<QAbstractButton*> living;
    for (QAbstractButton* const button : m_buttons) {
        if (button)
            living.append(button);
    }
    return living;
}

void NuvoPopoverContentWidget::addButton(QAbstractButton* button)
{
    // A button that is already in the row keeps its place, so neither the row nor the list holds
    // it twice.
    if (m_buttonRow->indexOf(button) >= 0)
        return;
    // The layout makes this widget the button's parent, by which setButtons() later recognizes the
    // buttons that it may delete.
    m_buttonRow->addWidget(button);
    m_buttons.append(button);
}

void NuvoPopoverContentWidget::removeButton(QAbstractButton* button)
{
    m_buttonRow->removeWidget(button);
    m_buttons.removeAll(button);
}

// Deletes old buttons later, because the click of one of them may be the reason. Buttons that are in both
// lists remain.
void NuvoPopoverContentWidget::setButtons(const QList<QAbstractButton*>& buttons)
{
    // A separate list, because removeButton() changes m_buttons during the loop.
    const QList<QAbstractButton*> old = this->buttons();
    for (QAbstractButton* const button : old) {
        removeButton(button);
        // Buttons that remain are added again below, in the order of the new list. A button that
        // was given another parent is released but not deleted.
        if (buttons.contains(button) || button->parentWidget() != this)
            continue;
        // Hidden at once, because deleteLater() only takes effect when control returns to the
        // event loop.
        button->hide();
        button->deleteLater();
    }
    for (QAbstractButton* const button : buttons) {
        if (button)
            addButton(button);
    }
}

void NuvoPopoverContentWidget::addDefaultButtons()
{
    const QString themeClass = m_popover->getThemeClassName();
    for (const bool isDefault : {true, false}) {
        // The text must not be empty: the caller sets it through the base class, which doesn't update the
        // size.
        auto* const button = new NuvoButton(" ", this, NuvoThemeSupports::ST_Small);
        button->QAbstractButton::setText(QString());
        if (themeClass.isEmpty())
            button->enforceGeneralStyle(true);
        else
            button->applyThemeClass("OperationButton_Of_" + themeClass);
        button->setDefault(isDefault);
        addButton(button);
    }
}

#include "moc_NuvoPopoverContentWidget.cpp"
