#pragma once

#include "platform/Export.h"

#include <QString>

class QByteArray;
class QDomElement;

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

// The XML of plug-in lists and records. Lists have hundreds of elements and every program reads them while it
// starts, which is why they don't go through Qt's document.
namespace pluginxml {

// In whichever encoding the text names. False when it is no XML.
CORVANE_EXPORT bool read(const QByteArray& text, pugi::xml_document& document);
// For callers who have Qt's document; the copy is the last child of its new parent.
void copyElement(const QDomElement& element, pugi::xml_node& parent);

// Empty when there is none.
CORVANE_EXPORT QString attribute(const pugi::xml_node& element, const char* name);
bool isTag(const pugi::xml_node& element, const char* tag);

} // namespace pluginxml
