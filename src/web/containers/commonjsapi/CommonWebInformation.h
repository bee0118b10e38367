#pragma once

#include "platform/Export.h"

#include <QVariantMap>

// What pages of web dialogs are told of this program, as its hosts know it, too.

// Identifiers of the installation and the machine, channel, version and name; as they are when this is first
// called.
CORVANE_EXPORT const QVariantMap& getAppInfo();

// What the cloud service says; without one nobody is signed in.
CORVANE_EXPORT bool userLogined();
CORVANE_EXPORT QString getUserId();

namespace corvane {

// What others' pages get of it.
QVariantMap withoutIdentifiers(QVariantMap information);

} // namespace corvane
