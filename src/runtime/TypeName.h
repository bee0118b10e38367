#pragma once

#include <QString>

#include <typeinfo>

// The class name of a type as the source writes it, for log lines: typeName(typeid(*task)).
QString typeName(const std::type_info& type);
