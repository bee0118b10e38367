#pragma once

#include "ui/popups/NuvoMenuActionBase.h"

// A menu item with a main part, which looks like an ordinary item, and buttons at its end. A button whose
// action has a menu opens it beside itself.
class CORVANE_EXPORT NuvoSplitMenuAction : public NuvoMenuActionBase
{
    Q_OBJECT

public:
    explicit NuvoSplitMenuAction(QWidget* parent);
    ~NuvoSplitMenuAction() override;

    // Creates the parts. Call only once.
    void addSplitActions(QAction* mainAction, const QList<QAction*>& subActions);

    // Sets whether the main part shows the focus ring. Call before addSplitActions().
    void setEnableFocusBorder(bool enabled);
    void setEnableMainBtnMargin(bool enabled);
    // Returns whether a button's menu opens when the mouse is over the button.
    bool isEnableSubMenuHoverShow() const;
    void setEnableSubMenuHoverShow(bool enabled);
    // Stores the margins. The item itself ignores them.
    void setLayoutContentsMargins(const QMargins& margins);
    void setActionContentsMargins(const QMargins& margins);

    void resetActionIconBtnState() override;
    bool isForcedVerticalNavigating() const override;

protected:
    // Called for each part when it has been created.
    virtual void prepareActionBtn(QWidget* button, bool isMain);

    void resetActionBtnActiveState(QWidget* button, bool active) override;
    void syncActionBtnStatus(QWidget* button, const QAction* action) override;
    void updateVisibilityState(const QAction* action) override;
    void resetActiveActionForNavingKeyHover(bool forward) override;
    int rewindNextForInvalidActiveAction(int index, bool forward) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

protected Q_SLOTS:
    void onMenuHoverStateChanged(QAction* from, QAction* to) override;
    void onActionBtnHovered(bool hovered) override;
    void onMainActionBtnHovered();
    void onHoverShowSubMenu(QAction* action);

private:
    QWidget* openerOf(const QMenu* menu) const;
    void followMouse(QMenu* menu);
    void checkButtonHoverLeave(QMenu* menu, QWidget* button, int gap);
    bool handleSideKey(QObject* watched, bool isOnwards);

    class Private;
    const std::unique_ptr<Private> d;
};
