#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMap>
#include <QString>

// Which add-on serves which project of the remote configuration: "ktessel", or "khexfold" with its shared
// data. Settled by the first question of a process. From any thread.

// By the add-on's name.
const QMap<QString, QList<qint64>>& addonProjectMap();
const QList<qint64>& tesselProjects();
CORVANE_EXPORT const QList<qint64>& hexfoldProjects();
// Whether the add-ons are needed at all.
bool useTessel();
bool useHexfold();
bool isHexfoldProject(qint64 projectId);
