#pragma once

#include "ui/controls/NuvoButton.h"

// One of several buttons in a menu item. It is square if it shows only an icon. Its action determines whether
// it is checked.
class CORVANE_EXPORT NuvoMenuIconButton : public NuvoButton
{
    Q_OBJECT
    Q_PROPERTY(bool textVisible READ isTextVisible WRITE setTextVisible)
    Q_PROPERTY(bool activeState READ activeState WRITE setActiveState)

public:
    explicit NuvoMenuIconButton(QWidget* parent,
                                NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Custom);
    ~NuvoMenuIconButton() override;

    bool isTextVisible() const;
    void setTextVisible(bool visible);
    // Returns whether the mouse or the keyboard highlights the button.
    bool activeState() const;
    void setActiveState(bool active);
    // Updates text, icon and state from the action.
    void follow(const QAction* action);
    // Returns the key whose press is being handled, or -1.
    int keyInProgress() const;

    QSize sizeHint() const override;

Q_SIGNALS:
    // Emitted when the mouse enters the button, with `moved` set to false, and when it moves over it.
    void hovered(bool moved);

protected:
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void nextCheckState() override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void enterEvent(QEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    int m_keyInProgress = -1;
    bool m_isTextVisible = false;
    bool m_isActive = false;
};
