#pragma once

#include "platform/Export.h"
#include "platform/XmlText.h"

#include <QStringList>

class QDateTime;
struct Attribute;

// Reads and writes the records of plug-ins: the "plugin" elements of plug-in lists, and the file "__attr.plg"
// beside each installed copy, which describes the copy and when it was installed. These functions are
// thread-safe.

// Copies the element's values to `attribute`. Members that the element doesn't name are left unchanged.
CORVANE_EXPORT void parsePluginAttrElement(const pugi::xml_node& element, Attribute& attribute);
// Copies the values of an element's text to `attribute`. Members that it doesn't name are left unchanged.
CORVANE_EXPORT void parsePluginAttrElement(const QByteArray& text, Attribute& attribute);
// Copies the values of a QDomElement to `attribute`. Members that the element doesn't name are left
// unchanged.
template<typename DomElement>
void parsePluginAttrElement(const DomElement& element, Attribute& attribute)
{
    parsePluginAttrElement(platform::xml::textOf(element), attribute);
}

// Replaces "$plugin_name$", "$plugin_version$" and "$plugin_diffversion$" in an address.
CORVANE_EXPORT QString resolveDynamicUrl(const QString& url, const QString& name, const QString& version,
                                         const QString& diffVersion);

// The name of the record file in the folder of each installed copy of a plug-in. Delete the file before you
// change a copy, and write it again afterwards: changes within two seconds after it was written aren't
// detected, and a copy without a record is never loaded.
constexpr char AttributeFileName[] = "__attr.plg";
// The folder in an installed copy of a plug-in where a newer package is unpacked.
constexpr char UnpackingFolderName[] = ".new";
// The folder in an installed copy of a plug-in that contains a newer complete copy. A later load puts the
// newer copy in place.
constexpr char NextCopyFolderName[] = ".next";

// Returns the name of the file in a plug-in's folder that the package is downloaded to.
QString packageFileName(const Attribute& attribute);

// Reads the record from the folder of an installed copy. If the file is missing or invalid, returns false and
// leaves `attribute` unchanged.
CORVANE_EXPORT bool readAttrPlgFile(const QString& folder, Attribute& attribute);
// Replaces the record file atomically. From then on the copy is regarded as unmodified. diffVersion is the
// version that the copy was patched from.
CORVANE_EXPORT bool writeAttrPlgFile(const QString& folder, const Attribute& attribute,
                                     const QString& diffVersion = QString());

// Returns when the copy was installed, or an invalid time if the record doesn't contain it.
CORVANE_TEST_EXPORT QDateTime installationTime(const Attribute& attribute);
// Returns the files that show whether an installed copy was modified, in the form that checkAttrTime()
// expects. If the record names none, returns an empty list.
QStringList checkedFiles(const Attribute& attribute);
// Returns whether none of the files has changed since the copy was installed, and appends the first changed
// file to `changed`. "<none>" alone stands for no file, "*.*" alone for every file. If `files` is empty,
// every file is checked, unless all folders are unmodified.
CORVANE_EXPORT bool checkAttrTime(const QString& folder, const Attribute& attribute, const QStringList& files,
                                  QStringList* changed = nullptr);
// Returns whether the folder contains a complete copy that hasn't been modified, according to `attribute`,
// which must have been read from that folder.
CORVANE_EXPORT bool isUntouchedCopy(const QString& folder, const Attribute& attribute,
                                    QStringList* changed = nullptr);
