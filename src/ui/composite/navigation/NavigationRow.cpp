/*
 * Fills the front of an item's layout with up to three child widgets in the order icon, text, tip.
 * A setter creates its widget when it first gets a value that isn't empty, and afterwards only
 * updates, shows or hides it. showState() copies the item's font and the colours of its state to
 * these widgets, so it has to be called again after those change.
 */
#include "ui/composite/navigation/NavigationRow.h"

#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

#include <QHBoxLayout>

NavigationRow::NavigationRow(NuvoButtonGroupItem* item, QHBoxLayout* layout)
    : m_item(item)
    , m_layout(layout)
{}

// The label ignores the mouse, so that the item gets the events.
NuvoLabel* NavigationRow::createLabel(int lineHeight) const
{
    // The layout must already be installed in a widget, which becomes the label's parent and so
    // deletes it.
    auto* const label = new NuvoLabel(m_layout->parentWidget());
    label->setTextFormat(Qt::PlainText);
    label->setAttribute(Qt::WA_TransparentForMouseEvents);
    label->setContentsMargins(0, 0, 0, 0);
    label->setFont(m_item->font());
    label->setMinimumHeight(scaled(lineHeight));
    return label;
}

QString NavigationRow::text() const
{
    return m_text ? m_text->text() : QString();
}

void NavigationRow::setText(const QString& text)
{
    // Set before the early return, so that the accessible name follows the text even when no label
    // is created.
    m_item->setAccessibleName(text);
    if (!m_text && text.isEmpty())
        return;
    if (!m_text) {
        m_text = createLabel(22);
        m_text->applyThemeClass(m_item->getThemeClassName());
        m_text->setTextAutoElide(true);
        // The label takes the free width of the row and elides a text that doesn't fit.
        m_text->setSizePolicy(QSizePolicy::Expanding, m_text->sizePolicy().verticalPolicy());
        m_layout->insertWidget(m_icon ? 1 : 0, m_text);
    }
    m_text->setText(text);
    m_text->setVisible(!text.isEmpty());
}

QString NavigationRow::tipText() const
{
    return m_tip ? m_tip->text() : QString();
}

void NavigationRow::setTipText(const QString& text)
{
    if (!m_tip && text.isEmpty())
        return;
    if (!m_tip) {
        m_tip = createLabel(20);
        m_tip->getThemeSupports()->setThemePropertyPrefix(QStringLiteral("tip-"));
        m_tip->setCustomTextPropName(QStringLiteral("tip-text"));
        m_tip->applyThemeClass(m_item->getThemeClassName());
        // A hidden part keeps its place in the layout, so the parts that exist are counted and not
        // the visible ones. With an icon and no text yet, the tip gets index 1, and a text created
        // later is inserted at 1 before it.
        m_layout->insertWidget((m_icon ? 1 : 0) + (m_text ? 1 : 0), m_tip);
    }
    m_tip->setText(text);
    m_tip->setVisible(!text.isEmpty());
}

QIcon NavigationRow::icon() const
{
    return m_icon ? m_icon->icon() : QIcon();
}

void NavigationRow::setIcon(const QIcon& icon)
{
    if (!m_icon && icon.isNull())
        return;
    if (!m_icon) {
        m_icon = new NuvoIconWidget(m_layout->parentWidget());
        m_icon->setAttribute(Qt::WA_TransparentForMouseEvents);
        m_icon->setIconSize(QSize(scaled(16), scaled(16)));
        m_layout->insertWidget(0, m_icon);
    }
    m_icon->setIcon(icon);
    m_icon->setVisible(!icon.isNull());
    m_icon->update();
}

void NavigationRow::showState(const KStyleOptionLiteButton& option, QIcon::Mode iconMode)
{
    if (m_icon) {
        m_icon->setExplicitIconMode(iconMode);
        m_icon->update();
    }
    if (m_tip)
        m_tip->setFont(m_item->font());
    if (!m_text)
        return;
    m_text->setFont(m_item->font());
    // The text must be beside the icon even if its direction differs from the window's.
    m_text->setAlignment((m_item->isRightToLeft() ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignAbsolute |
                         Qt::AlignVCenter);
    QPalette palette = m_text->palette();
    // The label's present colour is the fallback, so it stays as it is if the theme has no colour
    // for this state.
    const QColor color =
        KDrawHelper::getColorFromTheme(option.themeClass, KDrawHelper::attachPropState("text", &option),
                                       palette.color(QPalette::WindowText));
    palette.setColor(QPalette::WindowText, color);
    m_text->setPalette(palette);
}
