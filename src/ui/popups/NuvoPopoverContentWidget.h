#pragma once

#include <QAbstractButton>
#include <QList>
#include <QPointer>

class NuvoIconWidget;
class NuvoLabel;
class NuvoPopover;
class QBoxLayout;

// The contents of a NuvoPopover: an icon beside the title, or beside the text if there is no title, and a row
// of buttons below. Each part is created when it is first needed.
class NuvoPopoverContentWidget : public QWidget
{
    Q_OBJECT

public:
    explicit NuvoPopoverContentWidget(NuvoPopover* popover);

    NuvoLabel* titleLabel() const { return m_title; }
    NuvoLabel* textLabel() const { return m_text; }
    NuvoIconWidget* iconWidget() const { return m_icon; }
    void setTitle(const QString& title);
    void setText(const QString& text);
    void setIcon(const QIcon& icon);
    void updateThemeClasses();

    QList<QAbstractButton*> buttons() const;
    void addButton(QAbstractButton* button);
    void removeButton(QAbstractButton* button);
    void setButtons(const QList<QAbstractButton*>& buttons);
    void addDefaultButtons();

private:
    void placeIcon();

    NuvoPopover* const m_popover;
    QBoxLayout* const m_titleRow;
    QBoxLayout* const m_textRow;
    QBoxLayout* const m_buttonRow;
    NuvoLabel* m_title = nullptr;
    NuvoLabel* m_text = nullptr;
    NuvoIconWidget* m_icon = nullptr;
    // Guarded, because the caller may delete a button.
    QList<QPointer<QAbstractButton>> m_buttons;
};
