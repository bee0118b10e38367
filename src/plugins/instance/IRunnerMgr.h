#pragma once

#include "platform/Export.h"

class KPlugin;

// What starts loaded plug-ins. The add-on "kpluginrunner" registers it with the plug-in manager and owns it.
class CORVANE_EXPORT IRunnerMgr
{
public:
    virtual ~IRunnerMgr() = default;
    virtual int runnerCount() = 0;
    // False when no runner takes the plug-in. Otherwise the runner calls the plug-in's slot
    // onRunPluginFinished when it has started or failed.
    virtual bool runPlugin(KPlugin* plugin) = 0;
};
