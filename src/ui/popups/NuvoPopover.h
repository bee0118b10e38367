#pragma once

#include "ui/popups/NuvoPopupWidget.h"

class NuvoPopoverContentWidget;
class QAbstractButton;

// A popup of fixed width with an icon, a title, a text and a row of buttons. Connect to the buttons' signals.
class CORVANE_EXPORT NuvoPopover : public NuvoPopupWidget
{
    Q_OBJECT

public:
    enum EmbededIcon { EmbededIcon_None, EmbededIcon_Info };
    Q_ENUM(EmbededIcon)

    explicit NuvoPopover(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::Popup);
    ~NuvoPopover() override;

    QString title() const override;
    void setTitle(const QString& title) override;
    QString defaultText() const override;
    void setDefaultText(const QString& text) override;
    QIcon icon() const;
    void setIcon(const QIcon& icon);
    void setIcon(EmbededIcon icon);

    // Returns the buttons. If there are none, creates two without texts, of which the first is the default
    // one.
    QList<QAbstractButton*> buttons();
    // Replaces the buttons and takes ownership of the new ones. Deletes former buttons that aren't in the
    // list.
    void setButtons(const QList<QAbstractButton*>& buttons);
    void addButton(QAbstractButton* button);
    // Removes the button, which remains a child of the popover.
    void removeButton(QAbstractButton* button);

protected:
    QWidget* titleWidget() const override;
    QWidget* defaultContentWidget() const override;
    void ensureDefaultContent() override;
    void tryAdjustSelfSize() override;
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;

private:
    void fitWidth();

    NuvoPopoverContentWidget* m_content = nullptr;
};
