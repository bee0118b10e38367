#pragma once

#include <QString>

// Returns a JSON array with the name of the enclosure type, or its number if it has no name. Returns an empty
// string for 0.
QString deviceTypeText(int enclosureType);
