#include "GrabWindow.h"

#include "desktop/ScreengrabAddOn.h"
#include "platform/desktop/ScreenCapture.h"

#include <QApplication>
#include <QClipboard>
#include <QEventLoop>
#include <QPointer>

#include <vector>

namespace {

enum Result { Cancelled = 0, Taken = 1 };

} // namespace

extern "C" {

// Creates all screenshots before a window covers the screens.
Q_DECL_EXPORT int trigger(const KscrnGrabHelper::ScrnGrabArgs_tag& arguments)
{
    std::vector<QPointer<GrabWindow>> windows;
    QEventLoop loop;
    QImage taken;
    for (const platform::ScreenPicture& screen : platform::captureScreens()) {
        // A modal dialog blocks all windows except its own.
        auto* const window = new GrabWindow(screen.image, screen.geometry, QApplication::activeModalWidget());
        windows.emplace_back(window);
        QObject::connect(window, &GrabWindow::decided, &loop, [&taken, &loop, window](int result) {
            if (result == QDialog::Accepted)
                taken = window->chosen();
            loop.quit();
        });
        QObject::connect(window, &QObject::destroyed, &loop, &QEventLoop::quit);
        window->show();
    }
    if (windows.empty())
        return Cancelled;
    windows.front()->activateWindow();
    // The caller's window may be deleted meanwhile, so the arguments aren't used.
    Q_UNUSED(arguments)
    loop.exec();
    qDeleteAll(windows);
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
