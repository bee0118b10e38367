#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Returns whether `name` can be a file or folder inside another folder: it isn't absolute, doesn't leave the
// folder with "..", and isn't the folder itself. Separators are "/".
CORVANE_EXPORT bool leadsInside(const QString& name);

// Returns whether `name` isn't empty and has no separators of this or another system. This is enough for the
// name of a lock or of shared memory, but not for a file: ".." is accepted.
CORVANE_EXPORT bool isPlainName(const QString& name);

// Returns whether `name`, which can be from an untrusted source, is a valid name for a file directly inside a
// folder.
CORVANE_EXPORT bool isPlainFileName(const QString& name);

// Returns the path of `name` inside `folder`. `name` can be from an untrusted source, such as an archive, a
// download or a page. If it leads out of the folder, even through a link, returns an empty string. The folder
// must exist; the rest needn't.
CORVANE_EXPORT QString pathInside(const QString& folder, const QString& name);

// Returns whether `path` is the folder or inside it, after links and ".." are resolved as the system does.
// Neither has to exist.
CORVANE_EXPORT bool liesInside(const QString& path, const QString& folder);
// Returns whether `path` is the folder or inside it, and isn't hidden or in a hidden folder below it.
CORVANE_PART_EXPORT bool liesVisiblyInside(const QString& path, const QString& folder);

} // namespace platform
