#pragma once

#include "platform/Export.h"

class QSslConfiguration;

namespace corvane {

// Adds the suite's client certificate from the installation's folder "certpath". If there is none, returns
// false and leaves `configuration` unchanged.
bool loadVekCertConfig(QSslConfiguration& configuration);
// Adds the certificate like loadVekCertConfig(), for programs and add-ons.
CORVANE_EXPORT bool getVekCertConfig(QSslConfiguration& configuration);

} // namespace corvane
