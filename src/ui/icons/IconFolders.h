#pragma once

#include <QSet>
#include <QString>

// What the icon folders hold. A shared folder is asked for dozens of names to find the files of one icon, so
// each folder is listed once instead. For the GUI thread only.
namespace IconFolders {

// The folder may begin with the prefix of a search path.
QSet<QString> fileNames(const QString& folder);
// The first existing file; a path without a prefix that isn't absolute means a resource.
QString resolved(const QString& path);
// The resources may have changed: they have no time to tell it by. True when anything was known of them.
bool forgetResources();

} // namespace IconFolders
