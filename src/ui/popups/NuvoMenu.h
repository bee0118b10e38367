#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QMenu>

#include <memory>

// A menu in the look of its theme class, with a shadow. Its items can be ordinary actions and rows of several
// buttons, which it makes usable from the keyboard too.
class CORVANE_EXPORT NuvoMenu : public ThemedWidget<QMenu>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    // The style and the items ask for these: whether texts leave room for icons, and whether items are low.
    Q_PROPERTY(bool menuItemIconFlag READ getIconSpaceFlag)
    Q_PROPERTY(bool menuItemSmallFlag READ getSmallSizeFlag)

public:
    enum DropShadowType {
        NoDropShadow,
        EffectDropShadow, // inside the menu's own window, which is larger than its panel then
        WindowDropShadow  // in a window of its own around the menu
    };
    enum NavingKeyType { NoNavingKey = -1, TabNavingKey, VerticalNavingKey, HorizontalNavingKey };
    enum NavingKeyDirection { NoNavingDirection = -1, NavingBackward, NavingForward };

    NuvoMenu(QWidget* parent, DropShadowType type);
    ~NuvoMenu() override;

    // Puts the panel's corner there, and all of the panel on the screen.
    QAction* exec(const QPoint& position);
    // The same for a menu that drops down from the anchor, a rectangle of the screen: the click on the anchor
    // that closes the menu doesn't open it again.
    QAction* exec(const QPoint& position, const QRect& anchor);
    // Return at once. They put the corner of the window there, with its shadow.
    void popup(const QPoint& position);
    void popup(const QPoint& position, const QRect& anchor);

    // The theme class of the items, here and in the sub-menus that are there already.
    void applyMenuItemTheme(const QString& themeClass);
    QString getMenuItemTheme() const;
    static QString defaultMenuItemTheme();
    // That of the menu that the widget lies in.
    static QString getRelatedMenuItemTheme(const QWidget* widget);
    // The class for an item that the widget belongs to, unless the item has one of its own.
    static QString actionItemThemeClass(const QString& custom, const QWidget* widget);
    // The menu that the widget is or lies in; null when there is none near.
    static NuvoMenu* relatedMenu(const QWidget* widget);

    bool getIconSpaceFlag() const;
    bool getSmallSizeFlag() const;
    // True while exec runs.
    bool getDisplayingFlag() const;

    // The key that is being handled; items that become active read them to know where the focus comes from.
    NavingKeyType getNavingKeyType() const;
    NavingKeyDirection getNavingKeyDirection() const;
    QAction* firstActivableAction() const;
    QAction* lastActivableAction() const;
    // KxGesture::Type of the finger's last gesture here, 0 before one.
    int lastTriggeredGesture() const;
    // Whether the mouse event comes from a finger that pans over the menu, and so clicks nothing.
    bool isOfPan(const QEvent* mouseEvent) const;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

Q_SIGNALS:
    // Before the menu opens, with its iconSpace.
    void aboutToShow(bool iconSpace);
    // Null stands for no item.
    void hoverChanged(QAction* from, QAction* to);
    void hoverCanceled(QAction* action);

protected:
    virtual void polishStylize();
    virtual void prepareDisplayment();
    virtual void updateControlStyle(bool useQtStyle);
    // True when the item took the key.
    virtual bool respondToActionNavigation(const NavingKeyDirection& direction, NavingKeyType& type);
    virtual bool respondToActionTrigger();
    virtual QPoint adjustPopupPos(const QPoint& position);

    const NuvoMenu* getRelatedMenuWidget(const QWidget* widget) const;

    bool event(QEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onStyleDrawingMethodChanged(bool useQtStyle) override;
    void onSelfAboutShow();
    void onCtrlActionHover();

private:
    void ensureGestureSink();
    bool swallowsReopening();
    QMargins shadowExtents() const;
    void joinStyledWindow();
    void polishOnce();
    void addItem(QAction* action);
    // Reports the choice of a part of an item that is made of widgets.
    void reportTriggered(QAction* action);
    void leaveOpenerByShadow();
    void cutToOutline();
    template<typename Actions>
    QAction* firstActivable(Actions begin, Actions end) const;

    class Private;
    const std::unique_ptr<Private> d;
};
