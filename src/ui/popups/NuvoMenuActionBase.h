#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidgetAction>

#include <memory>

class NuvoMenu;
class NuvoMenuIconButton;
class QMenu;

// An item of a menu that is made of several parts side by side, each for an action of its own. It leads the
// keyboard from part to part and triggers their actions as ordinary items do. Derived classes make the parts
// and give them to appendAction; an item is complete before it is added to its menu, which is its parent.
class CORVANE_EXPORT NuvoMenuActionBase : public QWidgetAction
{
    Q_OBJECT

public:
    explicit NuvoMenuActionBase(QWidget* parent);
    ~NuvoMenuActionBase() override;

    // In the order in which they were added, as all indexes here.
    QList<QPointer<QAction>> getSubActionList() const;
    // Those that can be chosen now. Null or -1 when there are none.
    QAction* firstActivableSubAction() const;
    int firstActivableSubActionIndex() const;
    QAction* lastActivableSubAction() const;
    int lastActivableSubActionIndex() const;

    QString getMenuItemTheme() const;
    // For parts that are made afterwards. A class that the theme doesn't know changes nothing.
    void applyCustomMenuItemTheme(const QString& themeClass);

    // Of the part that contains the point of its own; true for (0, 0) and where there is none.
    bool isMenuActionWidgetEnabled(const QPoint& position) const;
    void resetSubActionBtnsStatus();

    virtual void resetActionIconBtnState();
    virtual void setCocoaIconAccent(bool accent);
    // Triggers the active part, or goes on to the next one. False leaves the key to the menu.
    virtual bool respondToOperation(QAction::ActionEvent operation, bool forward);
    // Whether a key that arrives as Tab leaves the item, because it was Up or Down.
    virtual bool isForcedVerticalNavigating() const;

    // What all items made of widgets have in common.

    // Names a widget for programs that operate the user interface.
    static QString autoSpyName(const QObject* object, const QString& suffix);
    // Margins, icon size and distance with which texts and icons line up with those of ordinary items.
    static void actionWidgetSizeHint(const QWidget* widget, QMargins* margins, QSize* iconSize, int* spacing,
                                     bool singleLine);
    static QColor defaultHoverMaskColor();
    // Triggers an enabled action for a widget in a menu, as an ordinary item does: with the menu's exec it is
    // the result, otherwise it runs when the menu has closed. False without an action.
    static bool triggerAndClose(QAction* action, const QWidget* widget, bool hideMenu);
    // Closes the menu that the widget lies in, with those from which it was opened.
    static void closeMenus(const QWidget* widget);
    // Lays out the items of an open menu anew.
    static void refreshMenu(QMenu* menu);
    // Opens the menu of an action beside the widget that stands for it.
    static void popupBeside(QMenu* menu, const QWidget* widget);
    // Returns whether a widget of the item stays highlighted once the item's menu has closed: while the mouse
    // is over it, or if isCurrent while the item is the menu's current one.
    static bool staysHighlighted(const QWidget* widget, const QAction* item, bool isCurrent = true);
    // Of an open menu that has no current one. False when there is nothing to do.
    static bool selectFirstEntry(QMenu* menu);
    // An action's text as labels show it.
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
    // Where to go on behind the last part, or -1 to leave the item.
    virtual int rewindNextForInvalidActiveAction(int index, bool forward);

    bool appendAction(QAction* action, QWidget* button);
    // A button as items have them, with the look of the action.
    NuvoMenuIconButton* createIconButton(QAction* action, QWidget* container);
    // The item's own widget, which fills its line.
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
    // Shows the item while one of its actions is visible, and enables it while one is enabled.
    void followActions();
    // For Left and Right, which stay in the item; -1 for other keys.
    int wrappedIndex(int index, bool forward) const;
    NuvoMenu* hostMenu() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void checkSubMenuHover(QWidget* button);

    class Private;
    const std::unique_ptr<Private> d;
};
