#pragma once

#include <functional>
#include <memory>

namespace platform {

// Reports every key that is pressed or released in any window, from a thread of its own. Doesn't report which
// key it was, except for F5.
class KeyboardWatch
{
public:
    enum class Key { F5, Other };
    // Called on the object's own thread.
    using Callback = std::function<void(Key key, bool isPressed)>;

    explicit KeyboardWatch(Callback callback);
    // Waits for the thread. Don't delete the object in the callback.
    ~KeyboardWatch();
    KeyboardWatch(const KeyboardWatch&) = delete;
    KeyboardWatch& operator=(const KeyboardWatch&) = delete;

    // Returns false if the window system doesn't report keys to programs in the background, as on Wayland.
    bool isValid() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
