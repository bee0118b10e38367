#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

// The largest configuration that is downloaded, in bytes. Real ones have less than a hundredth of it.
constexpr qint64 LargestDomainConfig = 16 * 1024 * 1024;

// Returns the path of the cached configuration from these addresses, which is the same in all programs. The
// order of the addresses matters. Returns an empty string if there is no address. The file is encrypted by
// encryptConfigData().
CORVANE_TEST_EXPORT QString domainCacheFile(const QStringList& urls);

// Returns the path of the configuration that the program contains as a Qt resource. It may not exist. The
// file is plain JSON.
QString builtInDomainFile();

// Returns those files that replace the built-in configuration according to the product file and exist.
QStringList customDomainFiles();
bool areCustomDomainFilesEncrypted();
// Returns the path of the copy of the custom file that was chosen last.
QString customDomainCacheFile(const QStringList& customFiles);
