#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

// The suite's runtime library: what every program of the suite knows of itself.
namespace krt {

// Called once, first of all, by the application object. False when the library was already initialised.
CORVANE_EXPORT bool init(const QString& maker, const QString& product, const QString& version,
                         const QString& application);
// Runs the functions registered for the exit. Afterwards init may be called again.
CORVANE_EXPORT void clear();

// The application's name; before init, the name of the running program.
CORVANE_EXPORT QString appName();
CORVANE_EXPORT QString maker();
CORVANE_EXPORT QString productName();
// The product's edition, a number from the product file.
CORVANE_EXPORT int componentType();

// Whether a leak checker watches this process. None is known here.
CORVANE_EXPORT bool isVldTurnedOn();

// The file name of a library: "knetwork" is "libknetwork.so".
CORVANE_EXPORT QString getLibFileName(const QString& baseName);

class CORVANE_EXPORT KAtExit
{
public:
    // The function runs once, when the library is cleared or the process exits, the latest first.
    static void registerAtExit(std::function<void()> function);
};

} // namespace krt
