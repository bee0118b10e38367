#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"

#include <QList>

class KPluginDistInfo;

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

// Lists of plug-ins as files: XML with one "plugin" element for each, enciphered where they were downloaded.
namespace pluginlist {

// The list of the running application.
QString applicationListPath();
// What downloaded lists are enciphered with.
CORVANE_EXPORT QString listKey();

// Without a key the file is plain text. False when it can't be read, deciphered or understood.
CORVANE_EXPORT bool readXml(const QString& path, const QString& key, pugi::xml_document& document);

// Returns the plug-ins that are meant for this installation and, unless ignoreHost is set, for this program,
// in the order of the list. What an element doesn't say, the root says for all.
CORVANE_EXPORT QList<Attribute> usableRecords(const pugi::xml_node& root, const KPluginDistInfo& installation,
                                              bool ignoreHost = false);

// Completes a "plugin" element by what its list says for all, and its address by name and version. False for
// any other element.
CORVANE_EXPORT bool parsePluginElementKey(const pugi::xml_node& root, pugi::xml_node& element);

} // namespace pluginlist
