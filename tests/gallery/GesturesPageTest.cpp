#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/HostTest.h"
#include "ui/gestures/KxGestureSink.h"

#include <QListWidget>
#include <QMouseEvent>
#include <QScrollBar>
#include <QWindow>

namespace {

class GesturesPage : public support::HostTest
{
protected:
    GesturesPage()
    {
        KxGestureSink::registerRecognizers();
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex("gestures"));
        window->fitPage();
        window->show();
        QCoreApplication::processEvents();
    }

    template<typename Widget = QWidget>
    Widget* find(const QString& name) const
    {
        for (auto* widget : window->findChildren<Widget*>()) {
            if (widget->accessibleName() == name)
                return widget;
        }
        return nullptr;
    }
    // Sends a mouse event to the window, as the desktop does, 10 milliseconds after the previous one.
    void mouse(QWidget* widget, QEvent::Type type, const QPoint& position,
               Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        const QPoint global = widget->mapToGlobal(position);
        const QPoint local = window->mapFromGlobal(global);
        QMouseEvent event(type, local, local, global,
                          type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                          type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton, modifiers);
        event.setTimestamp(time += 10);
        QCoreApplication::sendEvent(window->windowHandle(), &event);
    }
    void swipe(QWidget* widget, const QPoint& from, const QPoint& to,
               Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        mouse(widget, QEvent::MouseButtonPress, from, modifiers);
        for (int step = 1; step <= 10; ++step)
            mouse(widget, QEvent::MouseMove, from + (to - from) * step / 10, modifiers);
        mouse(widget, QEvent::MouseButtonRelease, to, modifiers);
    }

    std::unique_ptr<GalleryWindow> window;
    ulong time = 1000;
};

TEST_F(GesturesPage, TheMouseIsAFingerOnThePadAndInTheList)
{
    QWidget* const pad = find("Pad for fingers");
    auto* const names = find<QListWidget>("Gestures, the last one first");
    ASSERT_TRUE(pad && names);
    mouse(pad, QEvent::MouseButtonPress, {50, 50});
    mouse(pad, QEvent::MouseButtonRelease, {50, 50});
    const auto has = [names](const QString& name) {
        return !names->findItems(name, Qt::MatchStartsWith).isEmpty();
    };
    EXPECT_TRUE(has("Tap"));
    swipe(pad, {50, 50}, {120, 50});
    EXPECT_TRUE(has("Pan to the right"));
    const QPoint middle = pad->rect().center();
    swipe(pad, middle + QPoint(30, 0), middle + QPoint(130, 0), Qt::ShiftModifier);
    EXPECT_TRUE(has("Zoom to"));

    auto* const list = find<QListWidget>("List for fingers");
    // Moves the list onto the screen.
    window->move(0, -list->mapTo(window.get(), QPoint()).y() + 100);
    swipe(list->viewport(), {100, 200}, {100, 60});
    const int thrown = list->verticalScrollBar()->value();
    EXPECT_GT(thrown, 50);
    EXPECT_TRUE(waitFor([&] { return list->verticalScrollBar()->value() > thrown + 100; }));
}

} // namespace
