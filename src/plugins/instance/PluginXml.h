#pragma once

#include "platform/Export.h"

#include <QString>

class QByteArray;
class QDomElement;

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

// Reads the XML of plug-in lists and records. Uses pugixml because every program reads lists with hundreds of
// elements while it starts, for which QDomDocument is too slow.
namespace pluginxml {

// Parses text in the encoding that it declares. Returns false if it isn't valid XML.
CORVANE_EXPORT bool read(const QByteArray& text, pugi::xml_document& document);
// Appends a copy of element to parent, for callers that use QDomDocument.
void copyElement(const QDomElement& element, pugi::xml_node& parent);

// Returns the attribute's value, or an empty string if it doesn't exist.
CORVANE_EXPORT QString attribute(const pugi::xml_node& element, const char* name);
bool isTag(const pugi::xml_node& element, const char* tag);

} // namespace pluginxml
