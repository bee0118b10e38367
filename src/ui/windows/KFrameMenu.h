#pragma once

#include "ui/windows/KFrameWidget.h"

#include <memory>

class KStyleOptionAction;
class KStyleOptionMenu;
class NuvoBoxShadow;

// A small menu that paints its panel and its actions itself. It can close by itself when the mouse leaves it.
class CORVANE_EXPORT KFrameMenu : public KFrameWidget
{
    Q_OBJECT

public:
    // Where the standard look doesn't fit, the theme has a light one.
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

    // Just below the point on the screen.
    void popup(const QPoint& position);
    void hidePopup();

    // Counts for every item while it is valid.
    QSize itemSizeHint() const;
    void setItemSizeHint(const QSize& size);

    bool autoHide() const;
    void setAutoHide(bool hide);
    // In milliseconds; below 1 it is half a second.
    int autoHideInterval() const;
    void setAutoHideInterval(int milliseconds);
    // Where the mouse may be besides, such as on the button that opened the menu. Given on the screen.
    QRect extraValidRect() const;
    void setExtraValidRect(const QRect& rect);

    NuvoBoxShadow* shadow();
    // The menu takes it over.
    void setShadow(NuvoBoxShadow* shadow);

    QAction* detectAction(const QPoint& position) const;
    // Where the item lies in the menu.
    QRect actionRectAt(const QAction* action) const;
    // The one under the mouse, or to which the arrow keys went.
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
    // Those that don't paint themselves.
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
