#pragma once

#include <QString>

#include <typeinfo>

// Returns the name of a class as in the source, for log lines: typeName(typeid(*task)).
QString typeName(const std::type_info& type);
