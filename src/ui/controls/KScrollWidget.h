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

// A row or column of controls that may be longer than its place: an arrow at each end that has more, the
// wheel, a finger and the keyboard's focus bring them into sight. The arrows lie over the ends or beside the
// content.
class CORVANE_EXPORT KScrollWidget : public QWidget, public KxGestureFilter
{
    Q_OBJECT
    Q_PROPERTY(int m_contentOffset READ contentOffset WRITE setContentOffset)

public:
    enum DirectionType { Horizontal, Vertical };
    Q_ENUM(DirectionType)

    // The strip takes what it is given. The spacers, of the given length, stand outside of arrows that lie
    // beside the content.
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

    // 0 at the start, and down to the ideal offset at the end. What the content has room to spare is above 0.
    int contentOffset() const;
    void setContentOffset(int offset);
    int getIdealOffset() const;
    // Animated.
    virtual void scrollTo(int offset);
    void scrollToEnd();
    void ensureWidgetVisible(QWidget* widget);

    // Where arrows show at that offset, and whether any does now.
    void getArrowVisible(int offset, bool& previousVisible, bool& nextVisible) const;
    bool getArrorwVisibleState() const;
    void checkArrowDisplay();
    // Moves arrows that lie over the content away from the strip's ends.
    QPoint arrowWidgetOffset() const;
    void setArrowWidgetOffset(const QPoint& offset);
    void setArrowWidgetOffset(int x, int y);

    // How far an arrow scrolls where the content has no items.
    int step() const;
    void setStep(int step);
    // Pixels for each unit that the wheel turns.
    double wheelRate() const;
    void setWheelRate(double rate);
    bool isIgnoreWheelEvent() const;
    void ignoreWheelEvent(bool ignore);
    // Looks for the items in the layouts inside the content's.
    bool isAutoDetectDirectionLayout() const;
    void autoDetectDirectionLayout(bool detect);
    void setEnableDelayArrowVisible(bool enable);
    // Without it the arrows stay as they are.
    void setEnableUpdateArrowVisible(bool enable);

    void updateLayout();
    void updateFrameGeomtry();
    // Room for what the content paints around its items, such as shadows.
    void setLayoutMargins(const QMargins& margins);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    bool eventFilter(QObject* watched, QEvent* event) override;

    using KxGestureFilter::onUnifiedGesture;
    // The content runs on after the finger has left, up to the strip's end.
    bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll) override;

Q_SIGNALS:
    // By an arrow and by the wheel; true towards the end.
    void scrollRequested(bool forward);
    void wheelScrollRequest(bool forward);
    void scrollStateChanged(bool arrowsShown);
    void scrollStart();
    void scrollFinished();
    void sizeChanged();
    // The content has less room than it asks for.
    void sigSyncContentSize(const QSize& size, bool isHorizontal);

protected:
    // Before the strip answers to a new size, which it does a moment later.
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
    // What can be seen of the content at that offset, between the arrows.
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
