#pragma once

#include <pugixml.hpp>

#include <cstring>

// Returns the name of an element or attribute without its prefix.
inline const char* localName(const char* name)
{
    const char* colon = std::strrchr(name, ':');
    return colon ? colon + 1 : name;
}

inline bool isNamed(const pugi::xml_node& node, const char* name)
{
    return std::strcmp(localName(node.name()), name) == 0;
}
