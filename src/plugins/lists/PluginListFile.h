#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>

class KPluginDistInfo;

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

// Reads plug-in lists: XML files with one "plugin" element for each plug-in. Downloaded lists are encrypted.
namespace pluginlist {

// Returns the path of a program's list, by default the running program's.
CORVANE_EXPORT QString applicationListPath(const QString& program = QString());
// Returns the key that downloaded lists are encrypted with.
CORVANE_EXPORT QString listKey();

// Reads a list or record. If `key` is empty, the file isn't encrypted. Returns false if it can't be read,
// decrypted or parsed.
CORVANE_EXPORT bool readXml(const QString& path, const QString& key, pugi::xml_document& document);

// Returns the plug-ins that match this installation and, unless ignoreHost is set, this program, in the order
// of the list. Values that an element doesn't have are taken from the root element.
CORVANE_EXPORT QList<Attribute> usableRecords(const pugi::xml_node& root, const KPluginDistInfo& installation,
                                              bool ignoreHost = false);

// Adds missing values from the root element to a "plugin" element, and replaces the placeholders in its
// address. Returns false for any other element.
CORVANE_EXPORT bool parsePluginElementKey(const pugi::xml_node& root, pugi::xml_node& element);

} // namespace pluginlist
