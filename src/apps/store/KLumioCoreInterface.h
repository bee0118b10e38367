#pragma once

#include "platform/Export.h"

#include <QVariantMap>

namespace lumio {

// The logic of the store. Its add-on registers a QObject that implements this interface with the plug-in
// manager, as "vek_liteLumiocoreImpl".
class CORVANE_EXPORT KLumioCoreInterface
{
public:
    virtual ~KLumioCoreInterface() = default;

    // Opens the store. The store can change `parameters`.
    virtual void openResourceShop(QVariantMap& parameters) = 0;
};

} // namespace lumio
