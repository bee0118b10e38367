/*
 * Converts the standard strings of cloud messages from UTF-8 to Qt strings; a missing map key
 * reads as empty.
 */
#pragma once

#include <QString>

#include <map>
#include <string>

inline QString text(const std::string& value)
{
    return QString::fromStdString(value);
}

inline QString valueOf(const std::map<std::string, std::string>& values, const char* key)
{
    const auto found = values.find(key);
    return found == values.end() ? QString() : text(found->second);
}
