#pragma once

#include "platform/Export.h"

#include <QVariantMap>

namespace lumio {

// The store's own logic, which its add-on registers with the plug-ins as "vek_liteLumiocoreImpl": a QObject
// that implements this, too.
class CORVANE_EXPORT KLumioCoreInterface
{
public:
    virtual ~KLumioCoreInterface() = default;

    // The store reads the parameters and may change them.
    virtual void openResourceShop(QVariantMap& parameters) = 0;
};

} // namespace lumio
