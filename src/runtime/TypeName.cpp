/*
 * Translates the compiler's encoded name of a type into its source form, or returns "UnknownType"
 * if that fails.
 */
#include "runtime/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

QString typeName(const std::type_info& type)
{
    // The name is allocated with malloc(), so free() has to release it.
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return status == 0 ? QString::fromUtf8(name.get()) : QStringLiteral("UnknownType");
}
