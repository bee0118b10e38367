#pragma once

#include "web/containers/webdialogs/KxCommonWebWidget.h"

namespace corvane {

// A window without a frame whose page moves, sizes and closes it. It has a title area, by which it can be
// dragged, and a shadow and a close button when it is made with them. Lengths are those of the design.
class CORVANE_EXPORT KxCommonWebDragableWidget : public KxCommonWebWidget
{
    Q_OBJECT

public:
    KxCommonWebDragableWidget(QWidget* parent, bool resizable, bool closeButtonVisible, int shadowWidth);
    ~KxCommonWebDragableWidget() override;

    using KxCommonWebWidget::init;
    void init(const QString& url, const QString& appId);

    // In the widget, in pixels of the screen. Each change of the size makes it the upper part again.
    const QRect& getTitleBarRect() const;
    void setTitleBarRect(const QRect& rectangle);

protected:
    QWidget* border() const;
    // Null without a shadow border.
    QWidget* getCloseButton();
    void setCloseBtnVisable(bool visible);
    // A line around the page, for windows without a shadow.
    void setFramed(bool isFramed);

    void closeWindow(CloseReason reason) override;
    // In milliseconds; until then it is hidden, and its page still runs.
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
    virtual void startDragWidget();
    void onDragWidget();
    void onWindowSizeChange(const QSize& size);

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
