#pragma once

#include "ui/windows/IThemeObject.h"
#include "ui/windows/KFrameDialog.h"
#include "ui/windows/KFrameWindowType.h"

#include <memory>

class KFrameAction;
class KFrameClientWidget;
class KFrameTitleBar;
class KStyleOptionFrameWindow;
class NuvoBoxShadow;

// A dialog with a shadow, a background and a title bar of its own above the widget that derived classes
// bring. What it consists of is made by init(), or when it first shows; until then the title, the icon, the
// size and the shadow have to be set.
class CORVANE_EXPORT KFrameWindow : public KFrameDialog, public IThemeObject
{
    Q_OBJECT
    Q_INTERFACES(IThemeObject)

public:
    // Where the standard look doesn't fit, the theme has a light one.
    KFrameWindow(QWidget* parent, KFrame::WindowTypes titleFlags, bool standardStyle = true);
    ~KFrameWindow() override;

    void init();
    KFrameTitleBar* titleBar();
    KFrameClientWidget* clientWidget();
    KFrame::WindowTypes windowTitleFlags() const;
    void setWindowTitleFlags(KFrame::WindowTypes flags);

    // Without the shadow.
    QSize clientSize() const;
    void setClientSize(const QSize& size);
    // A line around it.
    bool hasBorder() const;
    void setHasBorder(bool border);
    // Whether the user can resize it by its edges.
    bool resizeEnabled() const;
    void setResizeEnabled(bool enabled);

    virtual NuvoBoxShadow* shadow();

    QString getThemeClass() const override;
    void setThemeClass(const QString& themeClass) override;
    void setVisible(bool visible) override;

protected:
    virtual void beforeInitUi();
    virtual void initUi();
    virtual void afterInitUi();
    virtual KFrameTitleBar* createTitleBar();
    virtual KFrameClientWidget* createClientWidget() = 0;
    virtual void initStyleOption(KStyleOptionFrameWindow* option) const;

    // The window takes the shadow over; with initFrame it is painted below everything else.
    void setShadow(NuvoBoxShadow* shadow, bool initFrame);
    void addTitleBar();
    void addClientWidget();

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

protected Q_SLOTS:
    virtual void onClose();
    virtual void onNotifyWndStateChange(Qt::WindowStates states);
    virtual void onTitleMousePress(QMouseEvent* event, KFrameAction* action);
    virtual void onTitleMouseMove(QMouseEvent* event);
    virtual void onTitleMouseRelease(QMouseEvent* event);

private:
    bool isFull() const;
    QRect frameRect();
    int rimWidth();
    void updateLayoutMargins();
    void followWindowState();
    void handleFrameMouse(const QMouseEvent& event);

    struct Private;
    const std::unique_ptr<Private> d;
};
