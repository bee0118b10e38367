#pragma once

#include "platform/Export.h"

#include <QVariantMap>

// A plug-in that runs, as its runner hands it to KPlugin::setRunner. The runner owns it.
class CORVANE_EXPORT IRunner
{
public:
    virtual ~IRunner() = default;
    // New parameters for the running plug-in.
    virtual void invoke(const QVariantMap& parameters) = 0;
};
