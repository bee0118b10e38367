#pragma once

#include "platform/Export.h"

#include <atomic>

// The part of corvane with web views and large features, which most programs don't load when they start.
inline constexpr char FeaturesLibrary[] = "libcorvane-features.so.6";

// Opens the files of corvane's parts, so that openCorvanePart() finds them after an update has replaced or
// deleted them.
void holdCorvaneParts();
// Returns whether an update has replaced the files that this process uses.
bool areCorvanePartsReplaced();
// Loads a part of corvane from corvane's own folder. If the loader searched for it by name, it could find the
// part of another installation, whose functions differ. Returns null if it can't be loaded.
void* openCorvanePart(const char* library);
CORVANE_PART_EXPORT void* findLibraryFunction(const char* library, const char* name);

// A function of a library that isn't linked. The library is loaded when the function is first called or its
// address is taken. If the library isn't installed, the program prints a message and ends.
template<typename Function>
class LibraryFunction
{
public:
    constexpr LibraryFunction(const char* library, const char* name)
        : m_library(library)
        , m_name(name)
    {}

    operator Function*() const
    {
        Function* function = m_function.load(std::memory_order_acquire);
        if (!function) {
            function = reinterpret_cast<Function*>(findLibraryFunction(m_library, m_name));
            m_function.store(function, std::memory_order_release);
        }
        return function;
    }

    // Returns whether the function has been called or its address taken.
    bool isLoaded() const { return m_function.load(std::memory_order_acquire); }

private:
    const char* const m_library;
    const char* const m_name;
    mutable std::atomic<Function*> m_function{nullptr};
};
