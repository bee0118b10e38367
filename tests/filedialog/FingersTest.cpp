/*
 * Checks that the file dialog works with a finger: a long press, a swipe, and taps on files and
 * past an open list of names. The dialog runs through FileDialogTest, while a touch screen sends
 * the input at positions given in the coordinates of the touched widget. The checks look mainly at
 * the name field, which shows whether a touch has chosen a file by mistake.
 */
#include "FileDialogTest.h"
#include "support/Touch.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QScrollBar>

namespace {

// Bases are constructed in this order, so the touch setting is in place before FileDialogTest is
// set up, and is removed after it.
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
                  // The finger rests for a real second. Waiting with a timer keeps events running,
                  // so the dialog can notice the long press meanwhile.
                  bool isHeld = false;
                  QTimer::singleShot(1000, [&isHeld] { isHeld = true; });
                  EXPECT_TRUE(waitFor([&isHeld] { return isHeld; }));
                  screen.pass(1000);
                  screen.lift();
                  // Only queued here; it runs during the wait below.
                  then([&] { choose("Open"); });
                  EXPECT_TRUE(waitFor([&] { return !dialog(); }));
              }),
              "Notes.txt");
}

TEST_F(FingersTest, ScrollingKeepsTheTypedNameAndATapChoosesAFile)
{
    // Adds Report 100 to Report 199, so that the list is long enough to scroll.
    for (int number = 100; number < 200; ++number)
        write(QString("Report %1.docx").arg(number));
    EXPECT_EQ(save([&] {
                  const auto* const name = part<NuvoLineEditor>(ControlId::FileName);
                  QWidget* const list = files()->viewport();
                  type("New letter");
                  const QPoint file = placeOf("Report 102.docx");
                  // Starts on a file, so the touch could select it before it turns out to be a
                  // swipe.
                  screen.swipe(list, file, file - QPoint(0, 60));
                  EXPECT_TRUE(waitFor([this] { return files()->verticalScrollBar()->value() > 0; }));
                  EXPECT_TRUE(waitFor([this] { return !files()->selectionModel()->hasSelection(); }));
                  // Lets pending events run, so that a late change of the name would be noticed.
                  QCoreApplication::processEvents();
                  EXPECT_EQ(name->text(), "New letter");
                  // The first tap can stop the list.
                  EXPECT_TRUE(waitFor([&] {
                      screen.pass(1000);
                      screen.tap(list, {100, 100});
                      return name->text().startsWith("Report");
                  }));
                  dialog()->cancel();
              }),
              "");
    // A finger that closes the list of suggested names chooses no file.
    save([&] {
        const QPoint file = placeOf("Report 102.docx");
        type("Rep");
        EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
        QWidget* const names = QApplication::activePopupWidget();
        // The popup receives the tap although the file lies behind it, so the position goes
        // through screen coordinates into those of the popup.
        screen.tap(names, names->mapFromGlobal(files()->viewport()->mapToGlobal(file)));
        EXPECT_FALSE(names->isVisible());
        QCoreApplication::processEvents();
        EXPECT_EQ(part<NuvoLineEditor>(ControlId::FileName)->text(), "Rep");
        // A button needs no second tap.
        type("o");
        EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
        QWidget* const again = QApplication::activePopupWidget();
        const QWidget* const confirm = part(ControlId::Confirm);
        screen.press(again, again->mapFromGlobal(confirm->mapToGlobal(confirm->rect().center())));
        // The press that closes the list is sent again to the window. It must arrive before the
        // finger is lifted, or the button would miss the start of the tap.
        QCoreApplication::sendPostedEvents(confirm->window()->windowHandle());
        screen.lift();
        EXPECT_TRUE(waitFor([&] { return !dialog(); }));
    });
}

} // namespace
