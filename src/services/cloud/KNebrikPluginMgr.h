#pragma once

#include <QString>
#include <QVariantMap>

// Diagnoses the connection to the cloud service with tools that are plug-ins, or opens a help page. One
// instance for each process. GUI thread only.
class KNebrikPluginMgr
{
public:
    static KNebrikPluginMgr& instance();

    // Starts to load the plug-in. Later calls do nothing.
    void loadNebrikPlugin();
    // Starts a tool or opens the help page. `type` is 1 for the help page, 2 or 3 for a tool, or 0 to try all
    // of them. Sets `kind` to the type that was started.
    bool startDiagnosis(int type, const QString& source, int& kind, const QString& title) const;

private:
    static QString detectToolPath(const QString& pluginName);
    static bool launchDetectTool(const QString& pluginName, const QString& source, const QString& title);
    static bool openHelpDesk();

    bool m_isLoadStarted = false;
};

// Starts the newer tools, which handle all kinds of problems. `parameters` must contain "source", the place
// from which they are started.
bool launchDiagnosticTools(const QVariantMap& parameters);
