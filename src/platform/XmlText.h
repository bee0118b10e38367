#pragma once

#include "platform/Export.h"

#include <QTextStream>

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

// Reads XML files with pugixml, because every program reads some while it starts, for which QDomDocument is
// too slow. Entities that a file defines aren't replaced, and no other files are read.
namespace platform::xml {

// Parses text in the encoding that it declares. Returns false if it isn't valid XML.
CORVANE_PART_EXPORT bool read(const QByteArray& text, pugi::xml_document& document);

// Returns the attribute's value, or an empty string if it doesn't exist.
CORVANE_PART_EXPORT QString attribute(const pugi::xml_node& element, const char* name);
// Returns whether the element has that tag. Ignores case.
bool isTag(const pugi::xml_node& element, const char* tag);

// Returns the text of a QDomElement, in UTF-8. This is a template so that only programs that use QDomElement
// load Qt's XML module.
template<typename DomElement>
QByteArray textOf(const DomElement& element)
{
    QByteArray text;
    QTextStream stream(&text);
    stream.setCodec("UTF-8");
    element.save(stream, -1);
    stream.flush();
    return text;
}

} // namespace platform::xml
