#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

// Where domain configurations lie on this machine.

// The copy of what these addresses serve, the same in every process; the order of the addresses counts. Empty
// without an address. Its text is that of encryptConfigData.
CORVANE_TEST_EXPORT QString domainCacheFile(const QStringList& urls);

// What the program brings along, as plain JSON: a Qt resource, which may be missing.
QString builtInDomainFile();

// The files that the product names in its place, of those that exist.
QStringList customDomainFiles();
bool areCustomDomainFilesEncrypted();
// The copy of whichever custom file was chosen last.
QString customDomainCacheFile(const QStringList& customFiles);
