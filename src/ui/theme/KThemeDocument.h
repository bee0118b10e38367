#pragma once

#include <QString>

namespace pugi {
class xml_document;
}

// Reads a theme file. If it can't be read or parsed, logs a warning with its name and returns false.
bool loadThemeDocument(const QString& file, pugi::xml_document& document);
