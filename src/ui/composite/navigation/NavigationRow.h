#pragma once

#include <QIcon>

class KStyleOptionLiteButton;
class NuvoButtonGroupItem;
class NuvoIconWidget;
class NuvoLabel;
class QHBoxLayout;

// What a row of a navigation shows from left to right: an icon, its text and a tip text. Each part is made
// when it is first needed and hidden while it is empty; the item owns them.
class NavigationRow
{
public:
    // Puts the parts at the front of the layout.
    NavigationRow(NuvoButtonGroupItem* item, QHBoxLayout* layout);

    QString text() const;
    void setText(const QString& text);
    QString tipText() const;
    void setTipText(const QString& text);
    QIcon icon() const;
    void setIcon(const QIcon& icon);

    // The text's colour in the option's state, and the icon's look.
    void showState(const KStyleOptionLiteButton& option, QIcon::Mode iconMode);

private:
    NuvoLabel* createLabel(int lineHeight) const;

    NuvoButtonGroupItem* const m_item;
    QHBoxLayout* const m_layout;
    NuvoIconWidget* m_icon = nullptr;
    NuvoLabel* m_text = nullptr;
    NuvoLabel* m_tip = nullptr;
};
