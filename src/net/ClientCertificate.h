#pragma once

#include "platform/Export.h"

class QSslConfiguration;

namespace corvane {

// Puts the suite's client certificate, which an installation may bring in its folder "certpath", into the
// configuration. False, and nothing changed, when there is none.
bool loadVekCertConfig(QSslConfiguration& configuration);
CORVANE_EXPORT bool getVekCertConfig(QSslConfiguration& configuration);

} // namespace corvane
