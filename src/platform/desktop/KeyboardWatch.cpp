#include "platform/desktop/KeyboardWatch.h"

#include "platform/FileDescriptor.h"
#include "platform/LibraryFunction.h"

#include <QGuiApplication>

#include <cerrno>
#include <thread>

#include <X11/XKBlib.h>
#include <X11/Xlib.h>
#include <X11/extensions/XInput2.h>
#include <X11/keysym.h>
#include <poll.h>
#include <pthread.h>
#include <sys/eventfd.h>

namespace platform {

namespace {

// The library is loaded by the first watch.
LibraryFunction<decltype(::XIQueryVersion)> queryVersion("libXi.so.6", "XIQueryVersion");
LibraryFunction<decltype(::XISelectEvents)> selectEvents("libXi.so.6", "XISelectEvents");

} // namespace

struct KeyboardWatch::Private
{
    bool selectRawKeys();
    void run(const Callback& callback);
    void handleEvents(const Callback& callback);

    // Uses its own connection, because Qt's belongs to the GUI thread.
    std::unique_ptr<Display, int (*)(Display*)> display{nullptr, &XCloseDisplay};
    int inputExtension = 0;
    FileDescriptor stop{eventfd(0, EFD_CLOEXEC)};
    std::thread thread;
};

KeyboardWatch::KeyboardWatch(Callback callback)
    : d(std::make_unique<Private>())
{
    if (QGuiApplication::platformName() != "xcb")
        return;
    d->display.reset(XOpenDisplay(nullptr));
    if (!d->display || !d->selectRawKeys())
        return;
    d->thread = std::thread([this, callback = std::move(callback)] { d->run(callback); });
    pthread_setname_np(d->thread.native_handle(), "Raw Input");
}

KeyboardWatch::~KeyboardWatch()
{
    if (!d->thread.joinable())
        return;
    eventfd_write(d->stop, 1);
    d->thread.join();
}

bool KeyboardWatch::isValid() const
{
    return d->thread.joinable();
}

bool KeyboardWatch::Private::selectRawKeys()
{
    int firstEvent = 0;
    int firstError = 0;
    int major = 2;
    int minor = 0;
    if (!XQueryExtension(display.get(), "XInputExtension", &inputExtension, &firstEvent, &firstError) ||
        queryVersion(display.get(), &major, &minor) != Success)
        return false;
    unsigned char bits[XIMaskLen(XI_LASTEVENT)] = {};
    XISetMask(bits, XI_RawKeyPress);
    XISetMask(bits, XI_RawKeyRelease);
    XIEventMask mask{XIAllMasterDevices, sizeof bits, bits};
    const bool isSelected =
        selectEvents(display.get(), DefaultRootWindow(display.get()), &mask, 1) == Success;
    XSync(display.get(), False);
    return isSelected;
}

void KeyboardWatch::Private::run(const Callback& callback)
{
    pollfd files[] = {{ConnectionNumber(display.get()), POLLIN, 0}, {stop, POLLIN, 0}};
    do {
        handleEvents(callback);
    } while ((poll(files, 2, -1) >= 0 || errno == EINTR) && !files[1].revents &&
             !(files[0].revents & (POLLERR | POLLHUP)));
}

void KeyboardWatch::Private::handleEvents(const Callback& callback)
{
    while (XPending(display.get()) > 0) {
        XEvent event;
        XNextEvent(display.get(), &event);
        if (event.type != GenericEvent || event.xcookie.extension != inputExtension ||
            !XGetEventData(display.get(), &event.xcookie))
            continue;
        const int keyCode = static_cast<const XIRawEvent*>(event.xcookie.data)->detail;
        const bool isPressed = event.xcookie.evtype == XI_RawKeyPress;
        XFreeEventData(display.get(), &event.xcookie);
        const bool isF5 = XkbKeycodeToKeysym(display.get(), KeyCode(keyCode), 0, 0) == XK_F5;
        callback(isF5 ? Key::F5 : Key::Other, isPressed);
    }
}

} // namespace platform
