#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QMenu>

#include <memory>

// A menu in the look of its theme class, with a shadow. Besides ordinary actions, it can contain items with
// several buttons, which can also be used with the keyboard.
class CORVANE_EXPORT NuvoMenu : public ThemedWidget<QMenu>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(bool menuItemIconFlag READ getIconSpaceFlag)
    Q_PROPERTY(bool menuItemSmallFlag READ getSmallSizeFlag)

public:
    enum DropShadowType {
        NoDropShadow,
        EffectDropShadow, // inside the menu's window, which is larger than the panel
        WindowDropShadow  // in a separate window around the menu
    };
    enum NavingKeyType { NoNavingKey = -1, TabNavingKey, VerticalNavingKey, HorizontalNavingKey };
    enum NavingKeyDirection { NoNavingDirection = -1, NavingBackward, NavingForward };

    NuvoMenu(QWidget* parent, DropShadowType type);
    ~NuvoMenu() override;

    // Opens the menu with its panel's corner at the position, moved onto the screen if necessary. Returns the
    // chosen action, or null.
    QAction* exec(const QPoint& position);
    // Opens the menu below its anchor, a rectangle in screen coordinates. A click on the anchor while the
    // menu is open closes the menu without opening it again.
    QAction* exec(const QPoint& position, const QRect& anchor);
    // Opens the menu without waiting. The corner of its window, which includes the shadow, is at the
    // position.
    void popup(const QPoint& position);
    void popup(const QPoint& position, const QRect& anchor);

    // Sets the theme class of the items in this menu and its present sub-menus.
    void applyMenuItemTheme(const QString& themeClass);
    QString getMenuItemTheme() const;
    static QString defaultMenuItemTheme();
    // Returns the item theme of the menu that contains the widget.
    static QString getRelatedMenuItemTheme(const QWidget* widget);
    // Returns `custom`, or else the item theme of the menu that contains the widget.
    static QString actionItemThemeClass(const QString& custom, const QWidget* widget);
    // Returns the menu that is the widget or contains it, or null if there is none within ten levels.
    static NuvoMenu* relatedMenu(const QWidget* widget);

    bool getIconSpaceFlag() const;
    bool getSmallSizeFlag() const;
    // Returns whether exec() is running.
    bool getDisplayingFlag() const;

    // Returns which kind of key is being handled. It tells items from which direction the focus arrives.
    NavingKeyType getNavingKeyType() const;
    NavingKeyDirection getNavingKeyDirection() const;
    QAction* firstActivableAction() const;
    QAction* lastActivableAction() const;
    // Returns the KxGesture::Type of the last touch gesture on the menu, or 0.
    int lastTriggeredGesture() const;
    // Returns whether the mouse event is from a finger that pans over the menu. Such an event must not
    // trigger anything.
    bool isOfPan(const QEvent* mouseEvent) const;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

Q_SIGNALS:
    // Emitted before the menu opens. iconSpace is set if texts leave space for icons.
    void aboutToShow(bool iconSpace);
    // Emitted when another item is highlighted. Either item can be null.
    void hoverChanged(QAction* from, QAction* to);
    void hoverCanceled(QAction* action);

protected:
    virtual void polishStylize();
    virtual void prepareDisplayment();
    virtual void updateControlStyle(bool useQtStyle);
    // Called for navigation keys. Returns whether the current item has handled the key.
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
    // Emits triggered() for a part of an item that consists of widgets. The menus from which this one was
    // opened also emit it.
    void reportTriggered(QAction* action);
    QPoint placeFor(const QPoint& position);
    void leaveOpenerByShadow();
    void cutToOutline();
    template<typename Actions>
    QAction* firstActivable(Actions begin, Actions end) const;

    class Private;
    const std::unique_ptr<Private> d;
};
