#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidgetAction>

#include <memory>

class NuvoMenu;
class NuvoMenuIconButton;
class QMenu;

// The base of menu items that consist of several parts, each with its own action. The keyboard can reach each
// part. Derived classes create the parts and pass them to appendAction(). An item must be complete before it
// is added to its menu, which is its parent.
class CORVANE_EXPORT NuvoMenuActionBase : public QWidgetAction
{
    Q_OBJECT

public:
    explicit NuvoMenuActionBase(QWidget* parent);
    ~NuvoMenuActionBase() override;

    // Returns the actions in the order in which they were added. All indexes refer to this list.
    QList<QPointer<QAction>> getSubActionList() const;
    // Returns the first action that can be chosen, or null.
    QAction* firstActivableSubAction() const;
    int firstActivableSubActionIndex() const;
    QAction* lastActivableSubAction() const;
    int lastActivableSubActionIndex() const;

    QString getMenuItemTheme() const;
    // Sets the theme class for parts that are created later. Does nothing if the theme doesn't have the
    // class.
    void applyCustomMenuItemTheme(const QString& themeClass);

    // Returns whether the part at the position is enabled. Also returns true if there is no part, or if the
    // position is (0, 0).
    bool isMenuActionWidgetEnabled(const QPoint& position) const;
    void resetSubActionBtnsStatus();

    virtual void resetActionIconBtnState();
    virtual void setCocoaIconAccent(bool accent);
    // Triggers the active part, or moves to the next one. Returns false if the menu must handle the key.
    virtual bool respondToOperation(QAction::ActionEvent operation, bool forward);
    // Returns whether the focus must leave the item, because the user has pressed the Up or Down key.
    virtual bool isForcedVerticalNavigating() const;
    // Tells screen readers which part Return would press. Call after QMenu has told them about the whole
    // item.
    void reportActivePart() const;

public: // For items that consist of widgets
    // Returns a name that identifies the widget for test tools.
    static QString autoSpyName(const QObject* object, const QString& suffix);
    // Returns the margins, icon size and spacing with which a widget is aligned with ordinary items.
    static void actionWidgetSizeHint(const QWidget* widget, QMargins* margins, QSize* iconSize, int* spacing,
                                     bool singleLine);
    static QColor defaultHoverMaskColor();
    // Triggers an enabled action for a widget in a menu. If exec() is running for the menu, the action is its
    // result. Otherwise, the action is triggered after the menu has closed. Returns false if `action` is
    // null.
    static bool triggerAndClose(QAction* action, const QWidget* widget, bool hideMenu);
    // Closes the menu that contains the widget and the menus from which it was opened.
    static void closeMenus(const QWidget* widget);
    // Updates the layout of an open menu.
    static void refreshMenu(QMenu* menu);
    // Opens an action's menu beside the widget.
    static void popupBeside(QMenu* menu, const QWidget* widget);
    // Returns whether the widget stays highlighted when the item's menu has closed. It does so while the
    // mouse is over it or, if isCurrent is set, while the item is the menu's current one.
    static bool staysHighlighted(const QWidget* widget, const QAction* item, bool isCurrent = true);
    // Selects the first entry of an open menu. Returns false if the menu is closed or has a current entry.
    static bool selectFirstEntry(QMenu* menu);
    // Returns the action's text without mnemonics.
    static QString plainText(const QAction* action);

Q_SIGNALS:
    void sigMouseHover();
    void sigActionTriggered(QAction* action);

protected Q_SLOTS:
    void onHoverd();
    void onActionChanged();
    void onActionTriggered();
    virtual void onMenuHoverStateCanceled(QAction* action);
    virtual void onMenuHoverStateChanged(QAction* from, QAction* to);
    virtual void onActionBtnHovered(bool hovered);
    virtual void onActionBtnClicked();

protected:
    virtual void resetActionBtnActiveState(QWidget* button, bool active) = 0;
    virtual void syncActionBtnStatus(QWidget* button, const QAction* action) = 0;
    virtual void updateVisibilityState(const QAction* action) = 0;
    virtual void resetActiveActionForNavingKeyHover(bool forward);
    // Called when the focus would leave the item. Returns the index of the part that gets the focus instead,
    // or -1 to leave the item.
    virtual int rewindNextForInvalidActiveAction(int index, bool forward);

    bool appendAction(QAction* action, QWidget* button);
    // Creates a button for the action.
    NuvoMenuIconButton* createIconButton(QAction* action, QWidget* container);
    // Creates the widget that fills the item's row and contains the parts.
    QWidget* createContainer();

    QWidget* findRelatedWidget(const QAction* action) const;
    QAction* relatedAction(const QObject* button) const;
    QList<QWidget*> actionButtons() const;
    QAction* getActiveAction() const;
    int getVisibleActionCount() const;
    int indexForAction(const QAction* action) const;
    static bool isActivable(const QAction* action);
    void popupMenu(QAction* action, QWidget* button);
    bool resetActiveActionIndex(int index, bool forward);
    // Updates the item's text from its actions. The item is visible if one of them is visible, and enabled if
    // one is enabled.
    void followActions();
    // Returns the index of the first or last part if the user has pressed Left or Right, which don't leave
    // the item. Returns -1 for other keys.
    int wrappedIndex(int index, bool forward) const;
    NuvoMenu* hostMenu() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void checkSubMenuHover(QWidget* button);

    class Private;
    const std::unique_ptr<Private> d;
};
