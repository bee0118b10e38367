#pragma once

#include <functional>
#include <memory>

namespace platform {

// Hears every key of the keyboard, whatever window has the focus, on a thread of its own. It tells that a key
// moved, and nothing about which but whether it was F5.
class KeyboardWatch
{
public:
    enum class Key { F5, Other };
    // Called on the watch's thread.
    using Callback = std::function<void(Key key, bool isPressed)>;

    explicit KeyboardWatch(Callback callback);
    // Waits for the thread; not to be called from the callback.
    ~KeyboardWatch();
    KeyboardWatch(const KeyboardWatch&) = delete;
    KeyboardWatch& operator=(const KeyboardWatch&) = delete;

    // False where the window system keeps the keyboard to itself, as on Wayland.
    bool isValid() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
