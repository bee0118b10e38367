#pragma once

#include "platform/Export.h"

#include <QStringList>
#include <QVariantMap>

// Reads the data that the add-on "khexfold" has written to the configuration centre for all programs. Nothing
// is cached. Thread-safe.
namespace corvane::khexfoldreader {

// Returns a project's prefix, such as "kzw_60", or an empty string if the project belongs to the add-on
// "ktessel".
CORVANE_EXPORT QString groupPrefix(qint64 projectId);
CORVANE_EXPORT QString dataGroup(qint64 projectId);
// Returns a stored value, or an invalid one if there is none with this key.
CORVANE_EXPORT QVariant readValue(const QString& group, const QString& key);
// Returns a number that increases each time the project is published, or 0 if the project has no data. If it
// changes while you read several strings, they may not match.
CORVANE_EXPORT int dataVersion(qint64 projectId);
CORVANE_EXPORT bool hasLocalData(qint64 projectId);

// Returns the attributes of a module or group, or an empty string if there is none.
CORVANE_EXPORT QString loadAttrs(const QString& moduleId, qint64 projectId);
// Returns the value of a module or group, or an empty string if there is none.
CORVANE_EXPORT QString loadValue(const QString& moduleId, qint64 projectId);
// Returns the digest of a module or group, or an empty string if there is none.
CORVANE_EXPORT QString loadMd5(const QString& moduleId, qint64 projectId);

// Reads the modules that were selected for a description of machine and user, whose hash is idsKey. Returns
// false if there is no selection or it has expired.
CORVANE_EXPORT bool loadIds(const QString& idsKey, qint64 projectId, QStringList* ids);
// Reads the ID of the group that the servers have assigned to functionKey.
CORVANE_EXPORT bool loadFunctionId(const QString& functionKey, qint64 projectId, qint64& functionId);
CORVANE_EXPORT bool loadTranslation(const QString& locale, const QString& placeholder, qint64 projectId,
                                    QString* text);
// Returns the translations, keyed by language.
CORVANE_EXPORT QVariantMap loadTranslationsMap(qint64 projectId, const QString& placeholder);

} // namespace corvane::khexfoldreader
