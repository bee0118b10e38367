/*
 * Runs a main window under a window manager and a compositor, and follows the shadows around it
 * and the mask that rounds its corners. The shadows are widgets of their own that can appear or
 * move later than the window, so the tests poll for them. Hiding a shadow by force and moving a
 * shadow line must take effect at once and are checked without a wait.
 */
#include "ui/windows/NuvoMainWindow.h"

#include "DialogTest.h"
#include "support/Compositor.h"
#include "support/VirtualDisplay.h"
#include "ui/draw/NuvoAero.h"
#include "ui/windows/NuvoMainWinShadow.h"
#include "ui/windows/NuvoMainWindowShadowBorder.h"
#include "ui/windows/NuvoShadowLine.h"

#include <QWindow>

#include <optional>

namespace {

// A host that requests round corners.
class RoundCorners : public NuvoAero
{
public:
    // Answers yes for this one key and gives back the caller's default for the others.
    QVariant aeroSetting(const QString& key, const QVariant& defaultValue) const override
    {
        return key == "EnableNonSysShadowBorderRadius" ? QVariant(true) : defaultValue;
    }
    bool setAeroSetting(const QString&, const QVariant&) override { return false; }
};

class MainWindowOnDesktop : public support::ManagedDisplay, public DialogTest
{
protected:
    MainWindowOnDesktop()
    {
        window.setGeometry(300, 300, 400, 200);
        window.attachShadowBorder();
        // The second call must find the first shadow and add nothing.
        window.attachShadowBorder();
        EXPECT_EQ(window.findChildren<NuvoMainWinShadow*>().size(), 1);
    }

    // Returns the window's visible shadow and the one that gets the mouse.
    QList<NuvoMainWindowShadowBorder*> visibleShadows() const
    {
        QList<NuvoMainWindowShadowBorder*> shadows = window.findChildren<NuvoMainWindowShadowBorder*>();
        shadows.erase(std::remove_if(shadows.begin(), shadows.end(),
                                     [](const QWidget* shadow) { return !shadow->isVisible(); }),
                      shadows.end());
        return shadows;
    }

    // Members are destroyed from the last to the first, so the compositor and the corner setting
    // outlast the window.
    support::Compositor compositor;
    RoundCorners aero;
    NuvoMainWindow window;
};

TEST_F(MainWindowOnDesktop, HasRoundCornersAndAShadowExceptWhileItIsMaximised)
{
    window.show();
    ASSERT_TRUE(waitFor([&] { return window.isActiveWindow() && visibleShadows().size() == 2; }));
    EXPECT_TRUE(waitFor([&] {
        const auto shadows = visibleShadows();
        return std::all_of(shadows.begin(), shadows.end(), [this](const QWidget* shadow) {
            return shadow->geometry().contains(window.geometry());
        });
    }));
    EXPECT_GT(window.borderRadius(), 0);
    // The mask cuts off the corner pixel but keeps (200, 0), the middle of the 400 wide window's
    // top edge.
    EXPECT_FALSE(window.mask().contains(QPoint(0, 0)));
    EXPECT_TRUE(window.mask().contains(QPoint(200, 0)));

    window.showMaximized();
    // A maximised window fills its area up to the corners, so it has neither mask nor shadow.
    EXPECT_TRUE(waitFor([&] { return window.mask().isEmpty() && visibleShadows().isEmpty(); }));
    window.showNormal();
    EXPECT_TRUE(waitFor([&] { return !window.mask().isEmpty() && visibleShadows().size() == 2; }));
    window.updateShadowForceHideState(true);
    EXPECT_TRUE(visibleShadows().isEmpty());
    window.updateShadowForceHideState(false);
    EXPECT_TRUE(waitFor([&] { return visibleShadows().size() == 2; }));
}

TEST_F(MainWindowOnDesktop, AShadowLineFollowsItsHostUnlessSomebodyVetoesIt)
{
    // The optional lets the test destroy the panel while the line that follows it is still alive.
    std::optional<QWidget> panel(std::in_place, &window);
    panel->setGeometry(0, 50, 100, 100);
    NuvoShadowLine line(&*panel, &window, Qt::AlignRight, false, 6);
    window.show();
    ASSERT_TRUE(waitFor([&] { return line.isVisible(); }));
    // The panel covers columns 0 to 99 from row 50 on, so a line along its right edge starts at
    // (100, 50) and is as high as the panel.
    EXPECT_EQ(line.geometry(), QRect(window.mapToGlobal({100, 50}), QSize(6, 100)));
    window.move(window.pos() + QPoint(40, 30));
    EXPECT_EQ(line.geometry(), QRect(window.mapToGlobal({100, 50}), QSize(6, 100)));
    // A no from this controller hides the line although its host is still visible.
    line.setVisibleState(NuvoShadowLine::SecondControler, false);
    EXPECT_FALSE(line.isVisible());
    line.setVisibleState(NuvoShadowLine::SecondControler, true);
    EXPECT_TRUE(line.isVisible());
    panel.reset();
    EXPECT_FALSE(line.isVisible());
}

TEST_F(MainWindowOnDesktop, AShadowShowsOnlyAroundAVisibleWindow)
{
    window.updateShadowForceHideState(true);
    window.updateShadowForceHideState(false);
    // Gives a delayed show the chance to arrive, which would otherwise go unnoticed.
    QCoreApplication::processEvents();
    EXPECT_TRUE(visibleShadows().isEmpty()) << "the window has never shown";

    NuvoMainWindow late;
    late.setGeometry(100, 100, 300, 200);
    late.show();
    ASSERT_TRUE(waitFor([&] { return late.isActiveWindow(); }));
    // The window is already on the screen, so attaching has to set the mask itself instead of
    // relying on a later show.
    late.attachShadowBorder();
    EXPECT_FALSE(late.mask().isEmpty());
    const auto* const shadow = late.findChild<NuvoMainWindowShadowBorder*>();
    EXPECT_TRUE(waitFor([&] { return !shadow || shadow->isVisible(); }));
}

} // namespace
