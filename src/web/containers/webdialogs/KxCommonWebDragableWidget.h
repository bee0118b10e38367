#pragma once

#include "web/containers/webdialogs/KxCommonWebWidget.h"

namespace corvane {

// A window without a title bar whose page can move, resize and close it. It can have an area to drag it, a
// shadow and a close button. Lengths are in design pixels.
class CORVANE_EXPORT KxCommonWebDragableWidget : public KxCommonWebWidget
{
    Q_OBJECT

public:
    KxCommonWebDragableWidget(QWidget* parent, bool resizable, bool closeButtonVisible, int shadowWidth);
    ~KxCommonWebDragableWidget() override;

    using KxCommonWebWidget::init;
    void init(const QString& url, const QString& appId);

    // Returns the area that moves the window, in screen pixels.
    const QRect& getTitleBarRect() const;
    // Sets the area that moves the window, in screen pixels. When the window is resized, the area is reset to
    // the window's upper part.
    void setTitleBarRect(const QRect& rectangle);

protected:
    QWidget* border() const;
    // Returns the close button, or null if the window was created without border and button.
    QWidget* getCloseButton();
    void setCloseBtnVisable(bool visible);
    // Sets whether there is a line around the page, for windows without a shadow.
    void setFramed(bool isFramed);

    void closeWindow(CloseReason reason) override;
    // Hides the window immediately and closes it after `delay` milliseconds. Its page runs until then.
    void closeAfter(int delay);
    void initWebView() override;
    QWidget* createWaitingWidget() override;
    void cefWinMessage(uint window, uint message, uint wParam, uint lParam) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    virtual void onSetDragArea(const QRect& area);
    virtual void onHideCloseBtn();
    virtual void onShowCloseBtn();
    void onCloseClicked();
    void doCloseWindow();

private:
    void createBorder(bool closeButtonVisible, int shadowWidth);
    virtual void startDragWidget();
    void onDragWidget();
    void onWindowSizeChange(const QSize& size);

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
