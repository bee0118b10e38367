#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

// The suite's runtime library. It provides what every program of the suite needs to know about itself.
namespace krt {

// Initialises the library. Called first by the application object. Returns false if it is initialised
// already.
CORVANE_EXPORT bool init(const QString& maker, const QString& product, const QString& version,
                         const QString& application);
// Calls the functions that were registered for the exit. Then init() can be called again.
CORVANE_EXPORT void clear();

// Returns the application's name. Before init(), returns the name of the running program.
CORVANE_EXPORT QString appName();
CORVANE_EXPORT QString maker();
CORVANE_EXPORT QString productName();
// Returns the number of the product's edition, which is in the product file.
CORVANE_EXPORT int componentType();

// Returns whether a leak checker watches this process. None is supported, so the result is false.
CORVANE_EXPORT bool isVldTurnedOn();

// Returns the file name of a library, for example "libknetwork.so" for "knetwork".
CORVANE_EXPORT QString getLibFileName(const QString& baseName);

// Calls functions when the program ends.
class CORVANE_EXPORT KAtExit
{
public:
    // Registers a function that is called once, when the library is cleared or the process ends. The function
    // that was registered last is called first.
    static void registerAtExit(std::function<void()> function);
};

} // namespace krt
