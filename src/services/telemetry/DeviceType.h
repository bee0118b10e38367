#pragma once

#include <QString>

// A JSON array with the name of an enclosure, or with its number where it has none; empty for 0.
QString deviceTypeText(int enclosureType);
