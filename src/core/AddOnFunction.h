#pragma once

#include <QLibrary>
#include <QSharedPointer>

namespace corvane {

// Returns a function of an add-on that KLibraries has loaded. Returns null if `library` is null or has no
// such function.
template<typename Function>
Function functionOf(const QSharedPointer<QLibrary>& library, const char* name)
{
    return library ? reinterpret_cast<Function>(library->resolve(name)) : nullptr;
}

} // namespace corvane
