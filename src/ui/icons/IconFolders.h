#pragma once

#include <QStringList>

// The file names in icon folders. Each folder is listed only once, because finding an icon's files means
// checking dozens of names. GUI thread only.
namespace IconFolders {

// The resource folder of the library's own icons.
inline const QLatin1String Shipped(":/shared/corvane");

// Returns the names of the files in `folder` that begin with `start`. The folder can begin with the prefix of
// a search path.
QStringList fileNames(const QString& folder, const QString& start);
// Returns the first existing file for `path`. A relative path without a prefix refers to a resource.
QString resolved(const QString& path);
// Clears the stored names of resources, because their changes can't be detected. Returns whether there were
// any.
bool forgetResources();

} // namespace IconFolders
