#pragma once

#include "platform/Export.h"

#include <QSharedPointer>

class KTesselData;

namespace corvane {

// Returns the first child of a module group in the default project, which contains most settings of the
// remote configuration. Returns null if there is none or no configuration is available.
CORVANE_PART_EXPORT QSharedPointer<KTesselData> firstRemoteModule(qint64 groupId);

// Registers the capabilities that depend on the remote configuration.
void registerRemoteRules();

} // namespace corvane
