#pragma once

#include <QString>

class QDomElement;
class QObject;

// Reads the attributes of skeleton files.
namespace KLumioWaitingPathHelper {

// Writes each attribute that names a property of the object into it. What isn't a number counts as 0, and
// only "true" as true.
void parseElementAttr(QObject* object, const QDomElement& element);

// A length of the design in pixels of the screen. Lengths that no screen has room for are cut.
int scaledLength(int designPixels);

} // namespace KLumioWaitingPathHelper
