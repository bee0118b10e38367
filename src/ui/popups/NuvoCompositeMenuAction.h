#pragma once

#include "ui/popups/NuvoMenuActionBase.h"

class NuvoCompositeActionWidget;
class QMouseEvent;

// A menu item that can show more than an icon and a text: a check mark, a tag, hints, a switch and a second
// line. Further actions are in a sub-menu. The main action determines whether the item is checked. Call
// addSplitActions() before any setter.
class CORVANE_EXPORT NuvoCompositeMenuAction : public NuvoMenuActionBase
{
    Q_OBJECT

public:
    explicit NuvoCompositeMenuAction(QWidget* parent);
    ~NuvoCompositeMenuAction() override;

    // Creates the item's contents. Call only once. name identifies the item for test tools.
    void addSplitActions(QAction* mainAction, const QList<QAction*>& subActions,
                         const QString& name = QString());

    void setActionCheckedEnabled(bool enabled);
    void setActionCheckStatus(bool checked);
    // Sets whether the menu stays open when the user checks or unchecks the item.
    void setActionCheckStayMode(bool stay);
    void setActionCheckIcon(const QIcon& icon);
    void setActionCheckIconSize(const QSize& size);
    // Sets whether the item also has a mark while it is unchecked.
    void setCheckboxVisible(bool visible);

    void setActionIcon(const QIcon& icon);
    void setActionText(const QString& text);
    // Returns whether the check mark is visible. In contrast, setIconVisible() is about the icon.
    bool isIconVisible() const;
    void setIconVisible(bool visible);
    // Sets whether the text is aligned with the texts of items that have icons.
    void setActionIconOccupy(bool occupy);
    bool applyActionTextThemeClass(const QString& themeClass, bool reapply = false);

    void setActionHintText(const QString& text);
    void setActionBottomHintText(const QString& text);
    void setActionHintIcon(const QIcon& icon);
    void setActionHintIconSize(const QSize& size);
    void setActionHintToolTip(const QString& text);
    // Sets whether the hint's icon can be clicked.
    void setActionHintButtonMode(bool enabled);

    void setActionTagIcon(const QIcon& icon);
    void setActionTagIconSize(const QSize& size);
    void setActionTagWidgetSize(const QSize& size);

    void setActionSwitchEnabled(bool enabled);
    void setActionSwitchStatus(bool on);

    void setArrowIcon(const QIcon& icon);
    // Sets the size of the arrow.
    void setActionIconSize(const QSize& size);

    QMargins contentsMargins() const;
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

    void setCocoaIconAccent(bool accent) override;
    bool respondToOperation(QAction::ActionEvent operation, bool forward) override;

Q_SIGNALS:
    void sigChecked(bool checked);
    void sigSwitched(bool on);
    void sigMouseLeave();
    void sigSubMenuVisibilityChanged(bool visible);

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resetActionBtnActiveState(QWidget* button, bool active) override;
    void syncActionBtnStatus(QWidget* button, const QAction* action) override;
    void updateVisibilityState(const QAction* action) override;

protected Q_SLOTS:
    void onActionBtnClicked() override;
    void onActionCheckStateChanged(bool checked);
    void onMenuActionHovered(QAction* action);
    void onMenuAboutToShow(bool iconSpace);

private:
    void followSubMenu();
    void onSubMenuHidden();
    bool isOnRow(const QMouseEvent& event) const;

    class Private;
    const std::unique_ptr<Private> d;
};
