#pragma once

#include <QString>

class QObject;

namespace pugi {
class xml_node;
}

// Functions that read the attributes of skeleton files.
namespace KLumioWaitingPathHelper {

// Sets the object's properties to the attributes with the same names. Numbers that are invalid become 0. Only
// "true" is true.
void parseElementAttr(QObject* object, const pugi::xml_node& element);

// Converts a length to screen pixels and limits it to a sensible maximum.
int scaledLength(int designPixels);

} // namespace KLumioWaitingPathHelper
