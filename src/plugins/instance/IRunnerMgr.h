#pragma once

#include "platform/Export.h"

class KPlugin;

// Starts loaded plug-ins. The add-on "kpluginrunner" registers its object with the plug-in manager and owns
// it.
class CORVANE_EXPORT IRunnerMgr
{
public:
    virtual ~IRunnerMgr() = default;
    virtual int runnerCount() = 0;
    // Returns whether a runner accepts the plug-in. If so, the runner calls the plug-in's slot
    // onRunPluginFinished when the plug-in has started or failed.
    virtual bool runPlugin(KPlugin* plugin) = 0;
};
