#pragma once

#include <QSharedPointer>

class KTesselData;

namespace corvane {

// Where most answers of the remote configuration stand: the first child of a module group of the default project. Null when
// there is none, or no configuration.
QSharedPointer<KTesselData> firstRemoteModule(qint64 groupId);

// Capabilities that the remote configuration decides.
void registerRemoteRules();

} // namespace corvane
