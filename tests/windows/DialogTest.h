#pragma once

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/Mouse.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QDialog>
#include <QTimer>

#include <functional>

// With the look of the light skin. Tests of dialogs derive from it, after the display that they need.
class DialogTest : public support::GuiTest
{
protected:
    DialogTest() { QApplication::setStyle(new NuvoStyle); }

    // Runs the dialog until the action ends it.
    static int run(QDialog& dialog, const std::function<void()>& action)
    {
        QTimer::singleShot(0, &dialog, action);
        return dialog.exec();
    }

    // With the display's own mouse, as somebody does who moves or resizes a window by the window manager.
    static void dragOnDesktop(support::Mouse& mouse, const QPoint& from, const QPoint& by)
    {
        // A resized window hears of the release long before it comes.
        struct PressWatch : public QObject
        {
            bool eventFilter(QObject*, QEvent* event) override
            {
                isPressed = isPressed || event->type() == QEvent::MouseButtonPress;
                return false;
            }
            bool isPressed = false;
        } watch;
        qApp->installEventFilter(&watch);
        mouse.moveTo(from);
        mouse.press();
        EXPECT_TRUE(waitFor([&] { return watch.isPressed; }));
        QElapsedTimer timer;
        timer.start();
        // The window manager tells the window's place only at the end, and doesn't tell when it has taken
        // over.
        EXPECT_TRUE(waitFor([&] {
            mouse.moveTo(from + by - QPoint(10, 10));
            mouse.moveTo(from + by);
            return timer.hasExpired(300);
        }));
        mouse.release();
        EXPECT_TRUE(waitFor([&] { return mouse.isFree(); }));
    }

    support::ShippedSkin skin;
};
