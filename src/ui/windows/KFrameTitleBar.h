#pragma once

#include "ui/windows/IThemeObject.h"
#include "ui/windows/KFrameWidget.h"
#include "ui/windows/KFrameWindowType.h"

#include <QPointer>

#include <memory>

class KFrameAction;
class KFrameWindow;
class KStyleOptionFrameTitleBar;

// The title bar of a frame window with icon, title and buttons, which it paints itself. The user can move the
// window by the bar's empty places.
class CORVANE_EXPORT KFrameTitleBar : public KFrameWidget, public IThemeObject
{
    Q_OBJECT
    Q_INTERFACES(IThemeObject)

public:
    // If standardStyle is false, the bar uses the theme's light look.
    KFrameTitleBar(QWidget* parent, KFrameWindow* window, KFrame::WindowTypes titleFlags,
                   bool standardStyle = true);
    ~KFrameTitleBar() override;

    // Creates the buttons. Otherwise, this happens when the bar is first shown.
    virtual void initlize();

    QIcon icon() const;
    void setIcon(const QIcon& icon);
    // Returns the icon's size, which is 24 x 24 by default.
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    QString title() const;
    void setTitle(const QString& title);
    // Returns the standard buttons that the bar creates.
    KFrame::WindowTypes windowTitleFlags() const;
    void setWindowTitleFlags(KFrame::WindowTypes flags);
    // Returns null if the window has been deleted.
    KFrameWindow* mainwindow() const;

    // Returns the buttons from right to left.
    QList<QPointer<KFrameAction>> frameActions() const;
    KFrameAction* action(int type) const;
    // Adds a button at the left end. Doesn't take ownership of `action`.
    void addAction(KFrameAction* action);
    KFrameAction* addAction(KFrame::WindowType type);
    void insertAction(KFrameAction* before, KFrameAction* action);
    void insertAction(KFrame::WindowType before, KFrameAction* action);
    void insertAction(KFrame::WindowType before, KFrame::WindowType type);
    void removeAction(KFrameAction* action);
    void removeAction(KFrame::WindowType type);
    void updateActionIcon(int type, const QIcon& icon);

    QString getThemeClass() const override;
    void setThemeClass(const QString& themeClass) override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    void aboutToClose();
    void notifyWndStateChange(Qt::WindowStates states);
    void mouseMove(QMouseEvent* event);
    // Emitted when the mouse is pressed on the bar. `action` is the button under it, or null.
    void mousePress(QMouseEvent* event, KFrameAction* action);
    void mouseRelease(QMouseEvent* event);
    // Emitted when the mouse has rested on a button.
    void hover(KFrameAction* action);
    void trigger(KFrameAction* action);

protected:
    // Creates a standard button. Returns null for an unknown type.
    virtual KFrameAction* createAction(KFrame::WindowType type);
    virtual void beforeInitActions();
    virtual void initActions();
    virtual void afterInitActions();
    virtual void initStyleOption(KStyleOptionFrameTitleBar* option) const;
    virtual int spacing() const;
    virtual void detectHoverAction(const QPoint& position);
    virtual KFrameAction* detectPressAction(const QPoint& position);
    virtual void detectReleaseAction(const QPoint& position);
    KFrameAction* detectAction(const QPoint& position) const;

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;

protected Q_SLOTS:
    virtual void onMinimizeBtnClicked();
    virtual void onMaximizeBtnClicked();
    virtual void onCloseButtonClicked();
    virtual void onActionSizeChanged(const QSize& oldSize, const QSize& newSize);
    virtual void onHoverTimeout();

private:
    void layoutActions();
    void setHoveredAction(KFrameAction* action);
    int titleEnd() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
