#pragma once

#include "ui/windows/KFrameWidget.h"

#include <memory>

class KStyleOptionAction;
class KStyleOptionMenu;
class NuvoBoxShadow;

// A small menu that paints itself. It can close automatically when the mouse leaves it.
class CORVANE_EXPORT KFrameMenu : public KFrameWidget
{
    Q_OBJECT

public:
    // If standardStyle is false, the menu uses the theme's light look.
    explicit KFrameMenu(QWidget* parent = nullptr, bool standardStyle = true);
    ~KFrameMenu() override;

    void addAction(QAction* action);
    QAction* addAction(const QString& text);
    QAction* addAction(const QIcon& icon, const QString& text);
    QAction* addAction(const QString& text, const QObject* receiver, const char* member,
                       const QKeySequence& shortcut = QKeySequence());
    QAction* addAction(const QIcon& icon, const QString& text, const QObject* receiver, const char* member,
                       const QKeySequence& shortcut = QKeySequence());
    QAction* addSeparator();
    QAction* insertSeparator(QAction* before);

    // Shows the menu just below the position, which is in screen coordinates. If there is no room, shows it
    // above the button whose lower edge is at the position.
    void popup(const QPoint& position);
    void hidePopup();

    // Returns the size that all items have. If it is invalid, each item has its own size.
    QSize itemSizeHint() const;
    void setItemSizeHint(const QSize& size);

    bool autoHide() const;
    void setAutoHide(bool hide);
    // Returns after how many milliseconds the menu closes when the mouse has left it. Values below 1 stand
    // for 500.
    int autoHideInterval() const;
    void setAutoHideInterval(int milliseconds);
    // Returns another area where the mouse doesn't close the menu, such as the button that opened it. In
    // screen coordinates.
    QRect extraValidRect() const;
    void setExtraValidRect(const QRect& rect);

    NuvoBoxShadow* shadow();
    // Takes ownership of `shadow`.
    void setShadow(NuvoBoxShadow* shadow);

    QAction* detectAction(const QPoint& position) const;
    // Returns the item's rectangle in the menu.
    QRect actionRectAt(const QAction* action) const;
    // Returns the item that is under the mouse or was selected with the arrow keys, or null.
    QAction* currentAction() const;
    // Closes the menu and triggers the action.
    void choose(QAction* action);
    QSize sizeHint() const override;

Q_SIGNALS:
    void aboutAutoHide();
    void aboutToShow();
    void aboutToHide();
    void triggered(QAction* action);
    void hovered(QAction* action);

protected:
    virtual QSize itemSize(QAction* action) const;
    virtual int itemSpacing() const;
    virtual void initStyleOption(KStyleOptionAction* option, const QAction* action) const;
    virtual void initStyleOption(KStyleOptionMenu* option) const;
    // Draws an item that doesn't paint itself.
    virtual void drawItem(QPainter* painter, const KStyleOptionAction* option, const QAction* action) const;

    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private Q_SLOTS:
    void onHideTimeout();

private:
    static void introduceToScreenReaders();
    void tellCurrentAction();
    void moveTo(int first, int step);
    QRect panel() const;
    QVector<QRect> layoutItemRects() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
