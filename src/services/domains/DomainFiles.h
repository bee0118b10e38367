#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

// Where domain configurations lie on this machine.

// The copy of what these addresses serve, the same in every process; the order of the addresses counts. Empty
// without an address. Its text is that of encryptConfigData.
CORVANE_EXPORT QString domainCacheFile(const QStringList& urls);

// What the program brings along, as plain JSON: a Qt resource, which may be missing.
CORVANE_EXPORT QString builtInDomainFile();

// The files that the product names in its place, of those that exist.
CORVANE_EXPORT QStringList customDomainFiles();
CORVANE_EXPORT bool areCustomDomainFilesEncrypted();
// The copy of whichever custom file was chosen last.
CORVANE_EXPORT QString customDomainCacheFile(const QStringList& customFiles);
