/*
 * Declares the filter between a widget's gesture sink and its own filters: gestures enter through
 * onUnifiedGesture(), and what the filters leave goes to a private handler chosen by type.
 */
#pragma once

#include "ui/gestures/KxGestureFilter.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QWidget>

#include <memory>
#include <vector>

class INuvoGestureFilter;
class KxDragGesture;
class KxPanGesture;
class KxTapAndHoldGesture;
class NuvoGestureSupportPrivate;

// The toolkit's handling of a widget's gestures, after the widget's own filters.
class NuvoGesturePrivateFilter : public KxGestureFilter
{
public:
    using Filters = std::vector<std::shared_ptr<INuvoGestureFilter>>;

    NuvoGesturePrivateFilter(QWidget* widget, std::weak_ptr<NuvoGestureSupportPrivate> support);
    ~NuvoGesturePrivateFilter() override;

    const Filters& filters() const { return m_filters; }
    void add(const std::shared_ptr<INuvoGestureFilter>& filter);
    void remove(const std::shared_ptr<INuvoGestureFilter>& filter);

    using KxGestureFilter::onUnifiedGesture;
    bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll) override;

private:
    bool testAttribute(int attribute) const;
    void decideOnSystemMouse(const KxGesture* gesture);
    bool clickByTap(KxGesture* gesture);
    bool openMenuByHold(KxTapAndHoldGesture* gesture);
    bool drag(KxGesture* gesture);
    bool releaseAfterTaps(KxGesture* gesture);
    bool scrollByPan(const KxPanGesture* gesture) const;
    bool scrollAreaByPan(const QWidget* widget, const QPoint& pixels) const;

    // Becomes null when the widget is deleted, possibly in the middle of a handler.
    const QPointer<QWidget> m_widget;
    // Weak because the support owns this filter. A shared pointer would make a cycle, and neither
    // would be freed.
    const std::weak_ptr<NuvoGestureSupportPrivate> m_support;
    // KxGesture::Type bits of the gestures that have started but not ended.
    int m_activeTypes = 0;
    // Events of the current tap gesture before its end; above 1, the end sends a double click.
    int m_tapCount = 0;
    int m_dragMoves = 0;
    QElapsedTimer m_sinceLastPan;
    Filters m_filters;
};
