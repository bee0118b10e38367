#pragma once

#include <QIcon>

class KStyleOptionLiteButton;
class NuvoButtonGroupItem;
class NuvoIconWidget;
class NuvoLabel;
class QHBoxLayout;

// The contents of a navigation's row: an icon, a text and a tip text. Each part is created when it is first
// needed and hidden while it is empty. The item owns this object and the parts.
class NavigationRow
{
public:
    // Adds the parts at the beginning of `layout`.
    NavigationRow(NuvoButtonGroupItem* item, QHBoxLayout* layout);

    QString text() const;
    void setText(const QString& text);
    QString tipText() const;
    void setTipText(const QString& text);
    QIcon icon() const;
    void setIcon(const QIcon& icon);

    // Updates the text's colour and the icon's mode to the state in `option`.
    void showState(const KStyleOptionLiteButton& option, QIcon::Mode iconMode);

private:
    NuvoLabel* createLabel(int lineHeight) const;

    NuvoButtonGroupItem* const m_item;
    QHBoxLayout* const m_layout;
    NuvoIconWidget* m_icon = nullptr;
    NuvoLabel* m_text = nullptr;
    NuvoLabel* m_tip = nullptr;
};
