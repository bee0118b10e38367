#pragma once

#include <QtGlobal>

#include <cstring>

// What an add-on offers by name. The compiler compares each function with what its callers expect.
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
