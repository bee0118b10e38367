#pragma once

#include "platform/Export.h"
#include "ui/gestures/KxGestureFilter.h"

#include <QPoint>
#include <QWidget>

#include <memory>
#include <vector>

class KScrollFrame;
class KScrollWidgetArrow;
class KxGestureSink;
class QBoxLayout;

// A row or column of controls that can be scrolled if there isn't enough space. The user scrolls it with the
// arrows at its ends, the wheel, a finger or the keyboard. The arrows are over the ends of the content or
// beside it.
class CORVANE_EXPORT KScrollWidget : public QWidget, public KxGestureFilter
{
    Q_OBJECT
    Q_PROPERTY(int m_contentOffset READ contentOffset WRITE setContentOffset)

public:
    enum DirectionType { Horizontal, Vertical };
    Q_ENUM(DirectionType)

    // Takes ownership of `content`. If arrowsInLayout is set, the arrows are beside the content, and there
    // are spacers of spacerLength at the outer ends.
    KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent, QWidget* content,
                  int spacerLength = 0);
    KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent, QWidget* content,
                  QBoxLayout* layout, int spacerLength = 0);
    KScrollWidget(DirectionType direction, bool arrowsInLayout, QWidget* parent,
                  KScrollWidgetArrow* previousArrow, KScrollWidgetArrow* nextArrow, QWidget* content,
                  int spacerLength = 0);
    ~KScrollWidget() override;

    DirectionType directionType() const;
    KScrollFrame* frame() const;
    QWidget* contentWidget() const;
    KScrollWidgetArrow* prevArrowWidget() const;
    KScrollWidgetArrow* nextArrowWidget() const;
    KxGestureSink* gestureSink() const;

    // Returns the content's position: 0 at the start, and getIdealOffset() at the end.
    int contentOffset() const;
    void setContentOffset(int offset);
    int getIdealOffset() const;
    // Scrolls to the offset with an animation.
    virtual void scrollTo(int offset);
    void scrollToEnd();
    void ensureWidgetVisible(QWidget* widget);

    // Sets previousVisible and nextVisible to whether the arrows are visible at the given offset.
    void getArrowVisible(int offset, bool& previousVisible, bool& nextVisible) const;
    bool getArrorwVisibleState() const;
    void checkArrowDisplay();
    // Returns how far arrows over the content are moved away from the strip's ends.
    QPoint arrowWidgetOffset() const;
    void setArrowWidgetOffset(const QPoint& offset);
    void setArrowWidgetOffset(int x, int y);

    // Returns how far an arrow scrolls if the content has no items, in screen pixels.
    int step() const;
    void setStep(int step);
    // Returns how many screen pixels the content moves for each unit of the wheel.
    double wheelRate() const;
    void setWheelRate(double rate);
    bool isIgnoreWheelEvent() const;
    void ignoreWheelEvent(bool ignore);
    // Returns whether items are also searched for in layouts inside the content's layout.
    bool isAutoDetectDirectionLayout() const;
    void autoDetectDirectionLayout(bool detect);
    void setEnableDelayArrowVisible(bool enable);
    // Sets whether arrows are shown and hidden automatically.
    void setEnableUpdateArrowVisible(bool enable);

    void updateLayout();
    void updateFrameGeomtry();
    // Leaves space for what the content paints around its items, such as shadows.
    void setLayoutMargins(const QMargins& margins);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    bool eventFilter(QObject* watched, QEvent* event) override;

    using KxGestureFilter::onUnifiedGesture;
    // Scrolls with the finger. After a swipe, continues to scroll until the end of the strip.
    bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll) override;

Q_SIGNALS:
    // Emitted when an arrow is pressed. `forward` is true towards the end.
    void scrollRequested(bool forward);
    // Emitted when the wheel is turned. `forward` is true towards the end.
    void wheelScrollRequest(bool forward);
    void scrollStateChanged(bool arrowsShown);
    void scrollStart();
    void scrollFinished();
    void sizeChanged();
    // Emitted when the content has less space than it needs.
    void sigSyncContentSize(const QSize& size, bool isHorizontal);

protected:
    // Called when the strip has been resized, before it updates content and arrows.
    virtual void _startDelayResizeEvent();
    virtual void syncContentSize();

    bool event(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

private Q_SLOTS:
    void prevButtonClicked();
    void nextButtonClicked();
    void scrollBack();
    void onContentMinSizeChanged(int size);
    void onResizeEvent();
    void onArrowDisplayCheck();

private:
    struct Range
    {
        int start, end;
    };

    void init(bool arrowsInLayout, KScrollWidgetArrow* previousArrow, KScrollWidgetArrow* nextArrow,
              QBoxLayout* layout, int spacerLength);
    int along(const QSize& size) const;
    QSize sized(int length, int thickness) const;
    int contentLength() const;
    Range rangeOf(const QWidget* widget) const;
    QBoxLayout* getContentLayout() const;
    std::vector<Range> visibleItems() const;
    // Returns the part of the content that is visible between the arrows at the given offset.
    Range visiblePart(int offset) const;
    int offsetForStart(int start) const;
    int offsetForEnd(int end) const;
    int targetOffset() const;
    void scrollStep(bool forward);
    void placeContent();
    void updateArrowDisplay(int offset, bool delayed);
    void updateArrowVisibleState(bool visible);
    void updateArrowGeomtry();
    void startDelayedResize();
    void onFocusChanged(QWidget* widget);

    class Private;
    const std::unique_ptr<Private> d;
};
