#pragma once

#include <QLibrary>
#include <QSharedPointer>

namespace corvane {

// A function of an add-on that KLibraries holds. Null without the add-on and when it has no such function.
template<typename Function>
Function functionOf(const QSharedPointer<QLibrary>& library, const char* name)
{
    return library ? reinterpret_cast<Function>(library->resolve(name)) : nullptr;
}

} // namespace corvane
