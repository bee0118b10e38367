/*
 * Names the gestures made on a pad and lets a long list be scrolled by finger. Pad passes its
 * events to a KxGestureSink, which reports to onUnifiedGesture because the pad is also its filter;
 * nameOf turns the gestures into the words of the list. Apart from that, the pad takes the
 * positions of the fingers from the same touch events and draws circles there. A MouseFinger is
 * attached to both samples.
 */
#include "Pages.h"
#include "pages/MouseFinger.h"
#include "pages/PageParts.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/gestures/KScrollAreaScroller.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureSink.h"

#include <QGridLayout>
#include <QLabel>
#include <QListWidget>
#include <QPainter>
#include <QTouchEvent>

// Shows gestures. The mouse can be used as a finger if there is no touch screen.

namespace {

// Expects degrees, with 0 to the right and 90 up. Adding 45 centres the quarters on the
// directions: 100 gives 145 / 90 = 1, "up"; 350 gives 395 / 90 = 4, which % 4 brings back to 0. An
// angle of -135 or less would give a negative index.
QString direction(double angle)
{
    static const char* const names[] = {"to the right", "up", "to the left", "down"};
    return names[int(angle + 45) / 90 % 4];
}

// The type decides the cast, so a case must use the class that belongs to its type. A type without
// a case gives an empty string, so a gesture newly enabled in Pad needs a case here.
QString nameOf(const KxGesture* gesture)
{
    switch (gesture->type()) {
    case KxGesture::Tap: {
        static const char* const names[] = {"Tap", "Double tap", "Triple tap"};
        // Counts from 0: 0 is a single tap, and values above 2 have no entry.
        return names[static_cast<const KxTapGesture*>(gesture)->multiple()];
    }
    case KxGesture::TapAndHold:
        return "Held";
    case KxGesture::HeavyTap:
        return static_cast<const KxHeavyTapGesture*>(gesture)->triggerType() == KxHeavyTapGesture::Held
                   ? "Resting"
                   : "Short press";
    case KxGesture::Drag:
        return "Drag after a rest";
    case KxGesture::Pan: {
        const auto* const pan = static_cast<const KxPanGesture*>(gesture);
        if (pan->isSwipeTriggered())
            return "Swipe " + direction(pan->swipeAngle());
        return "Pan " + direction(pan->movedAngle());
    }
    case KxGesture::Pinch:
        // A scale of 1.25 gives "Zoom to 125 %".
        return QString("Zoom to %1 %")
            .arg(qRound(100 * static_cast<const KxPinchGesture*>(gesture)->scaleToOrigin()));
    }
    return QString();
}

// Draws the fingers and adds the names of their gestures to the list.
class Pad : public QWidget, public KxGestureFilter
{
public:
    explicit Pad(QListWidget* names)
        : m_names(names)
        , m_sink(this)
    {
        setMinimumSize(scaled(360), scaled(300));
        m_sink.setFilter(this);
        m_sink.enableGesture(KxGesture::Tap | KxGesture::TapAndHold | KxGesture::Drag | KxGesture::Pan |
                             KxGesture::Pinch | KxGesture::HeavyTap);
    }

    using KxGestureFilter::onUnifiedGesture;
    bool onUnifiedGesture(KxGesture* gesture, bool&) override
    {
        // A tap is listed when it starts. Its end only means that no other tap has followed.
        if (gesture->state() == KxGesture::Canceled ||
            (gesture->type() == KxGesture::Tap && gesture->state() == KxGesture::Finished))
            return true;
        const QString name = nameOf(gesture);
        // A start, the first entry or a change of type opens a row at the top; other reports
        // rewrite that row. A pinch that grows from 100 to 150 % thus stays one row whose number
        // changes. The check for an empty list also protects item(0), which would be null.
        if (gesture->state() == KxGesture::Started || m_names->count() == 0 || m_lastType != gesture->type())
            m_names->insertItem(0, name);
        else
            m_names->item(0)->setText(name);
        m_lastType = gesture->type();
        m_names->setCurrentRow(0);
        return true;
    }

protected:
    bool event(QEvent* event) override
    {
        const bool isTouch = event->type() == QEvent::TouchBegin || event->type() == QEvent::TouchUpdate;
        if (isTouch || event->type() == QEvent::TouchEnd) {
            // Refilled at the beginning and on updates but not at the end, so the circles vanish
            // when the touch is over.
            m_fingers.clear();
            if (isTouch) {
                for (const auto& point : static_cast<QTouchEvent*>(event)->touchPoints())
                    m_fingers.append(point.pos());
            }
            update();
        }
        // The sink sees the events first. Those it doesn't take go to QWidget::event, which is
        // also what calls paintEvent.
        return m_sink.processTouchEvents(event) || QWidget::event(event);
    }

    void paintEvent(QPaintEvent*) override
    {
        using namespace KDrawHelper;
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        const auto color = [](const char* name) {
            return getColorFromTheme("CommonThemePalette", name, Qt::gray);
        };
        painter.setPen(QPen(color("border-strong"), scaled(1)));
        painter.setBrush(color("surface"));
        // A pen is centred on the outline, so the rectangle is half a pixel smaller on its sides
        // to keep a line of width 1 inside the widget.
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), scaled(6), scaled(6));
        if (m_fingers.isEmpty())
            drawText(&painter, rect(), "Press, move and hold here", Qt::AlignCenter, font(), "common",
                     nullptr, Qt::ElideRight, "text-soft");
        painter.setPen(QPen(color("accent-mark"), scaled(2)));
        painter.setBrush(color("accent-soft"));
        for (const QPointF& finger : m_fingers)
            painter.drawEllipse(finger, scaled(14), scaled(14));
    }

private:
    QListWidget* const m_names;
    KxGestureSink m_sink;
    // The initial value has no effect, since the empty list opens a row anyway.
    int m_lastType = 0;
    QVector<QPointF> m_fingers;
};

QWidget* pad()
{
    auto* names = named("Gestures, the last one first", new QListWidget);
    names->setFixedWidth(scaled(200));
    auto* pad = named("Pad for fingers", new Pad(names));
    new MouseFinger(pad);
    auto* both = new QWidget;
    auto* layout = new QGridLayout(both);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(new QLabel("Pad"), 0, 0);
    layout->addWidget(new QLabel("Gestures"), 0, 1);
    layout->addWidget(pad, 1, 0);
    layout->addWidget(names, 1, 1);
    layout->setColumnStretch(0, 1);
    return group("Use the mouse as a finger; hold Shift for two", {both});
}

QWidget* list()
{
    auto* list = named("List for fingers", new QListWidget);
    for (int index = 1; index <= 10000; ++index)
        list->addItem(QString("Paragraph %1").arg(index));
    list->setFixedHeight(scaled(260));
    KScrollAreaScroller::grabGesture(list);
    // A scroll area gets its mouse events at the viewport, so the finger is attached there and not
    // to the list.
    new MouseFinger(list->viewport());
    return group("A list to swipe, stop and pull", {list});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(pad());
    layout->addWidget(list());
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Controls, "gestures", "Touch and gestures",
                "Tap, swipe and pinch, here also with the mouse",
                "KxGestureSink, KScrollAreaScroller, NuvoGestureSupport", createPage);

} // namespace
