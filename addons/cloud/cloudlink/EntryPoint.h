#pragma once

#include <QtGlobal>

#include <cstring>

// A function that an add-on exports. The compiler checks that it has the type that its callers expect.
struct EntryPoint
{
    template<typename Export>
    EntryPoint(const Export& entry, typename Export::Function function)
        : name(entry.name)
        , function(reinterpret_cast<QFunctionPointer>(function))
    {}

    const char* name;
    QFunctionPointer function;
};

template<std::size_t count>
QFunctionPointer findEntryPoint(const EntryPoint (&entries)[count], const char* name)
{
    for (const EntryPoint& entry : entries) {
        if (std::strcmp(entry.name, name) == 0)
            return entry.function;
    }
    return nullptr;
}
