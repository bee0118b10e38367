#pragma once

#include "core/KCCCommonSettings.h"
#include "support/GuiTest.h"
#include "support/TouchScreen.h"

#include <QTimer>

namespace support {

// Enables touch. The library reads the setting only once in a process, so this must be the first member.
struct TouchSetting
{
    TouchSetting() { KCCCommonSettings().setValue("touchSupportEnabled", true); }
};

// A test with a touch screen.
class TouchTest : private TouchSetting, public GuiTest, protected TouchScreen
{
protected:
    static void show(QWidget& widget, const QSize& size = QSize(400, 400))
    {
        widget.resize(size);
        widget.move(50, 50);
        widget.show();
        widget.activateWindow();
        ASSERT_TRUE(waitFor([&] { return widget.isActiveWindow(); }));
    }

    // Waits until a finger or pen has been held long enough. The library's timer ends before this one.
    void hold()
    {
        constexpr int time = 1000;
        bool isHeld = false;
        QTimer::singleShot(time, [&isHeld] { isHeld = true; });
        EXPECT_TRUE(waitFor([&isHeld] { return isHeld; }));
        pass(time);
    }
};

} // namespace support
