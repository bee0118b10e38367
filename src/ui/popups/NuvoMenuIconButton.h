#pragma once

#include "ui/controls/NuvoButton.h"

// One of several buttons in a line of a menu. It is square with an icon alone, or has its text beside the
// icon. Whether it is checked follows its action.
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
    // Highlighted as the line's button that the keyboard or the mouse is at.
    bool activeState() const;
    void setActiveState(bool active);
    // Takes over all that the action shows, and whether it can be chosen and seen.
    void follow(const QAction* action);
    // The key whose press is being handled, or -1.
    int keyInProgress() const;

    QSize sizeHint() const override;

Q_SIGNALS:
    // False when the mouse comes, true when it moves.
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
