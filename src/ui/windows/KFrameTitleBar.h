#pragma once

#include "ui/windows/IThemeObject.h"
#include "ui/windows/KFrameWidget.h"
#include "ui/windows/KFrameWindowType.h"

#include <QPointer>

#include <memory>

class KFrameAction;
class KFrameWindow;
class KStyleOptionFrameTitleBar;

// The title bar of a frame window: icon, title and buttons, which it paints itself. The window is moved by
// its free places.
class CORVANE_EXPORT KFrameTitleBar : public KFrameWidget, public IThemeObject
{
    Q_OBJECT
    Q_INTERFACES(IThemeObject)

public:
    // Where the standard look doesn't fit, the theme has a light one.
    KFrameTitleBar(QWidget* parent, KFrameWindow* window, KFrame::WindowTypes titleFlags,
                   bool standardStyle = true);
    ~KFrameTitleBar() override;

    // Makes the buttons, once; otherwise that happens when the bar first shows.
    virtual void initlize();

    QIcon icon() const;
    void setIcon(const QIcon& icon);
    // 24 x 24 until it is set.
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    QString title() const;
    void setTitle(const QString& title);
    // The buttons that the bar makes itself.
    KFrame::WindowTypes windowTitleFlags() const;
    void setWindowTitleFlags(KFrame::WindowTypes flags);
    // Null once it is gone.
    KFrameWindow* mainwindow() const;

    // The buttons, from the right to the left. They keep their owner.
    QList<QPointer<KFrameAction>> frameActions() const;
    KFrameAction* action(int type) const;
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
    // The action is the button that was pressed, or null.
    void mousePress(QMouseEvent* event, KFrameAction* action);
    void mouseRelease(QMouseEvent* event);
    // The mouse has rested on a button.
    void hover(KFrameAction* action);
    void trigger(KFrameAction* action);

protected:
    // Null for a type that the bar doesn't know.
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
