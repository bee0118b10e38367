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

// A dialog that draws its own shadow, background and title bar, with a client widget that derived classes
// create. Set title, icon, size and shadow before the window is first shown or init() is called.
class CORVANE_EXPORT KFrameWindow : public KFrameDialog, public IThemeObject
{
    Q_OBJECT
    Q_INTERFACES(IThemeObject)

public:
    // If standardStyle is false, the window uses the theme's light look.
    KFrameWindow(QWidget* parent, KFrame::WindowTypes titleFlags, bool standardStyle = true);
    ~KFrameWindow() override;

    void init();
    KFrameTitleBar* titleBar();
    KFrameClientWidget* clientWidget();
    KFrame::WindowTypes windowTitleFlags() const;
    void setWindowTitleFlags(KFrame::WindowTypes flags);

    // Returns the size without the shadow.
    QSize clientSize() const;
    void setClientSize(const QSize& size);
    // Returns whether there is a line around the window.
    bool hasBorder() const;
    void setHasBorder(bool border);
    // Returns whether the user can resize the window by its edges.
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

    // Sets the shadow and takes ownership of it. Set initFrame to have it painted below everything else in
    // the window.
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
    QColor outlineColor() const;
    QRect frameRect();
    int rimWidth();
    void updateLayoutMargins();
    void followWindowState();
    void handleFrameMouse(const QMouseEvent& event);

    struct Private;
    const std::unique_ptr<Private> d;
};
