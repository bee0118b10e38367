#pragma once

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/Mouse.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QDialog>
#include <QTimer>

#include <functional>

// Tests of dialogs in the light skin. Fixtures that need a display derive from the display first.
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

    // Drags with the display's mouse, so that the window manager moves or resizes the window.
    static void dragOnDesktop(support::Mouse& mouse, const QPoint& from, const QPoint& by)
    {
        // Watches for the press, because a resized window gets the release long before the real one.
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
        // The window manager reports the window's position only at the end, and doesn't report when it begins
        // to move the window.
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
