#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMap>
#include <QString>

// Returns the projects of each add-on that provides remote configuration, keyed by the add-on's name:
// "ktessel" or "khexfold". The first call determines them for the process. Thread-safe.
const QMap<QString, QList<qint64>>& addonProjectMap();
const QList<qint64>& tesselProjects();
CORVANE_EXPORT const QList<qint64>& hexfoldProjects();
// Returns whether the add-on "ktessel" is needed.
bool useTessel();
// Returns whether the add-on "khexfold" is needed.
bool useHexfold();
bool isHexfoldProject(qint64 projectId);
