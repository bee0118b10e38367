#pragma once

#include "platform/Export.h"

#include <QStringList>

class QDateTime;
class QDomElement;
struct Attribute;

namespace pugi {
class xml_node;
}

// Where the records of plug-ins come from and go to: the "plugin" elements of plug-in lists, and the file
// "__attr.plg" beside each installed copy, which tells what the copy is and when it was installed. Any thread
// may call these functions.

// Takes over what the element names; the rest of the record stays.
CORVANE_EXPORT void parsePluginAttrElement(const pugi::xml_node& element, Attribute& attribute);
CORVANE_EXPORT void parsePluginAttrElement(const QDomElement& element, Attribute& attribute);

// Puts name and versions into an address that has "$plugin_name$", "$plugin_version$" or
// "$plugin_diffversion$".
CORVANE_EXPORT QString resolveDynamicUrl(const QString& url, const QString& name, const QString& version,
                                         const QString& diffVersion);

// In the folder of each copy. Delete it before you change a copy and write it when you are done: what happens
// within two seconds of the last record doesn't show otherwise, and a copy without a record is never loaded.
constexpr char AttributeFileName[] = "__attr.plg";

// False, and the record stays as it is, when the folder has no such file or it can't be understood.
CORVANE_EXPORT bool readAttrPlgFile(const QString& folder, Attribute& attribute);
// Replaces the file, whole or not at all. The copy counts as untouched from now on. The last argument is the
// version that the copy was patched from.
CORVANE_EXPORT bool writeAttrPlgFile(const QString& folder, const Attribute& attribute,
                                     const QString& diffVersion = QString());

// When the copy was installed that the record belongs to; invalid when the record doesn't tell.
CORVANE_TEST_EXPORT QDateTime installationTime(const Attribute& attribute);
// Returns the files whose change means that a copy was touched, as checkAttrTime() takes them, or an empty
// list if the record names none.
QStringList checkedFiles(const Attribute& attribute);
// Returns whether none of the files has changed since the copy was installed, and adds the first that has to
// changed. "<none>" alone is no file, "*.*" alone is every file. If files is empty, every file is checked,
// unless all folders are untouched.
CORVANE_EXPORT bool checkAttrTime(const QString& folder, const Attribute& attribute, const QStringList& files,
                                  QStringList* changed = nullptr);
// Whether the folder holds a whole copy that nobody has touched, as far as the record tells that was read
// from it.
CORVANE_EXPORT bool isUntouchedCopy(const QString& folder, const Attribute& attribute,
                                    QStringList* changed = nullptr);
