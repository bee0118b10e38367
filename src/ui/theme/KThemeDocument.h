#pragma once

#include <QString>

namespace pugi {
class xml_document;
}

// Reads a theme file. When it can't be read or is no XML, a warning names it and the answer is false.
bool loadThemeDocument(const QString& file, pugi::xml_document& document);
