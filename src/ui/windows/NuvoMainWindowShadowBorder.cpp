/*
 * Adapts the general shadow window to a main window: it holds the shadow back until the window has
 * announced its first show, then schedules it through reset().
 */
#include "ui/windows/NuvoMainWindowShadowBorder.h"

#include "ui/windows/NuvoMainWindow.h"

namespace {

constexpr int UsualThickness = 10;

} // namespace

NuvoMainWindowShadowBorder::NuvoMainWindowShadowBorder(QWidget* host, QWidget* parent)
    : NuvoShadowBorder(host, parent, true, UsualThickness, "NuvoMainWindowShadowBorder")
{
    enableCachedDraw(true);
    setNeedShadowGrabToHostCorner(false);
}

void NuvoMainWindowShadowBorder::processOnHostFirstShown()
{
    const auto* const window = qobject_cast<NuvoMainWindow*>(host());
    // The event filter sees the host's Show event before the window handles it, so the flag may
    // still be unset here. The unique connection keeps repeated Show events from connecting the
    // slot twice.
    if (window && !window->hasFirstShown())
        connect(window, &NuvoMainWindow::mainWindowFirstShown, this,
                &NuvoMainWindowShadowBorder::onHostMainWinFirstShown, Qt::UniqueConnection);
    else
        onHostMainWinFirstShown();
}

void NuvoMainWindowShadowBorder::onHostMainWinFirstShown()
{
    reset();
}

bool NuvoMainWindowShadowBorder::isNeedHide() const
{
    const auto* const window = qobject_cast<NuvoMainWindow*>(host());
    return NuvoShadowBorder::isNeedHide() || !window || !window->hasFirstShown();
}

#include "moc_NuvoMainWindowShadowBorder.cpp"
