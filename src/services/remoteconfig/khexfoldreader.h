#pragma once

#include "platform/Export.h"

#include <QStringList>
#include <QVariantMap>

// What the add-on "khexfold" has left in the configuration centre for all programs, project by project. Each
// call reads it anew. From any thread.
namespace corvane::khexfoldreader {

// "kzw_60"; empty for a project of the other add-on.
CORVANE_EXPORT QString groupPrefix(qint64 projectId);
CORVANE_EXPORT QString dataGroup(qint64 projectId);
// Invalid when there is none.
CORVANE_EXPORT QVariant readValue(const QString& group, const QString& key);
// Returns the number that each publication of a project raises, or 0 if the project has no data. Texts that
// are read before and after a change of it don't belong together.
CORVANE_EXPORT int dataVersion(qint64 projectId);
CORVANE_EXPORT bool hasLocalData(qint64 projectId);

// The three texts of a module or group; empty when there is none.
CORVANE_EXPORT QString loadAttrs(const QString& moduleId, qint64 projectId);
CORVANE_EXPORT QString loadValue(const QString& moduleId, qint64 projectId);
CORVANE_EXPORT QString loadMd5(const QString& moduleId, qint64 projectId);

// The modules that were chosen for a description of machine and user, by its hash. False when nobody has
// chosen, or too long ago.
CORVANE_EXPORT bool loadIds(const QString& idsKey, qint64 projectId, QStringList* ids);
// The group behind a name.
CORVANE_EXPORT bool loadFunctionId(const QString& functionKey, qint64 projectId, qint64& functionId);
CORVANE_EXPORT bool loadTranslation(const QString& locale, const QString& placeholder, qint64 projectId,
                                    QString* text);
// By language.
CORVANE_EXPORT QVariantMap loadTranslationsMap(qint64 projectId, const QString& placeholder);

} // namespace corvane::khexfoldreader
