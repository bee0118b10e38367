#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

// The largest configuration that is downloaded, in bytes. Real ones are less than a hundredth of this size.
constexpr qint64 LargestDomainConfig = 16 * 1024 * 1024;

// Returns the path of the cached configuration from the addresses in `urls`, whose order matters. The path is
// the same in all programs. Returns an empty string if `urls` is empty. The file is encrypted by
// encryptConfigData().
CORVANE_TEST_EXPORT QString domainCacheFile(const QStringList& urls);

// Returns the path of the configuration that the program contains as a Qt resource. It may not exist. The
// file is plain JSON.
QString builtInDomainFile();

// Returns the existing files that, according to the product file, replace the built-in configuration.
QStringList customDomainFiles();
bool areCustomDomainFilesEncrypted();
// Returns the path of the copy of the custom file that was chosen last.
QString customDomainCacheFile(const QStringList& customFiles);
