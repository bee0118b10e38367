#include "GrabWindow.h"

#include "desktop/ScreengrabAddOn.h"
#include "platform/desktop/ScreenCapture.h"

#include <QClipboard>
#include <QEventLoop>
#include <QGuiApplication>

#include <memory>
#include <vector>

namespace {

enum Result { Cancelled = 0, Taken = 1 };

} // namespace

extern "C" {

// Creates all screenshots before a window covers the screens.
Q_DECL_EXPORT int trigger(const KscrnGrabHelper::ScrnGrabArgs_tag& arguments)
{
    std::vector<std::unique_ptr<GrabWindow>> windows;
    QEventLoop loop;
    QImage taken;
    for (const platform::ScreenPicture& screen : platform::captureScreens()) {
        windows.push_back(std::make_unique<GrabWindow>(screen.image, screen.geometry, nullptr));
        GrabWindow* const window = windows.back().get();
        QObject::connect(window, &GrabWindow::decided, &loop, [&taken, &loop, window](int result) {
            if (result == QDialog::Accepted)
                taken = window->chosen();
            loop.quit();
        });
        window->show();
    }
    if (windows.empty())
        return Cancelled;
    windows.front()->activateWindow();
    // The caller's window may be deleted meanwhile, so the arguments aren't used.
    Q_UNUSED(arguments)
    loop.exec();
    if (taken.isNull())
        return Cancelled;
    QGuiApplication::clipboard()->setImage(taken);
    return Taken;
}

Q_DECL_EXPORT bool queryAbility(int ability)
{
    return ability == KscrnGrabHelper::DlgType_Plain;
}
}
