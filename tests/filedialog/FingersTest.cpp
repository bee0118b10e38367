#include "FileDialogTest.h"
#include "support/Touch.h"

namespace {

class FingersTest : private support::TouchSetting, public FileDialogTest
{
protected:
    support::TouchScreen screen;
};

TEST_F(FingersTest, ALongPressOpensTheMenuOfAFile)
{
    EXPECT_EQ(open([&] {
                  QWidget* const list = files()->viewport();
                  screen.press(list, placeOf("Notes.txt"));
                  bool isHeld = false;
                  QTimer::singleShot(1000, [&isHeld] { isHeld = true; });
                  EXPECT_TRUE(waitFor([&isHeld] { return isHeld; }));
                  screen.pass(1000);
                  screen.lift();
                  then([&] { choose("Open"); });
                  EXPECT_TRUE(waitFor([&] { return !dialog(); }));
              }),
              "Notes.txt");
}

} // namespace
