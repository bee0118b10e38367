#pragma once

#include "runtime/KRunnable.h"

class KPluginPrivate;

// Looks for a usable copy of a plug-in on a worker thread, while other work there goes first.
class KxPluginLoad : public corvane::KRunnable
{
public:
    explicit KxPluginLoad(KPluginPrivate* plugin);

    // Calls the plug-in's doPreLoad().
    void run() override;

private:
    KPluginPrivate* const m_plugin;
};
