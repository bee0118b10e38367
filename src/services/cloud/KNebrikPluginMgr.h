#pragma once

#include <QString>
#include <QVariantMap>

// Finds out why the cloud service can't be reached, with tools that come as plug-ins, or shows the page that
// helps. One for the process; GUI thread.
class KNebrikPluginMgr
{
public:
    static KNebrikPluginMgr& instance();

    // Once; the plug-in isn't waited for.
    void loadNebrikPlugin();
    // Type 0 tries everything, 1 is the page, 2 and 3 are the tools. The kind says what was started, in the
    // same numbers.
    bool startDiagnosis(int type, const QString& source, int& kind, const QString& title) const;

private:
    static QString detectToolPath(const QString& pluginName);
    static bool launchDetectTool(const QString& pluginName, const QString& source, const QString& title);
    static bool openHelpDesk();

    bool m_isLoadStarted = false;
};

// The newer tools; they know all kinds of trouble. They want to know the "source" that starts them.
bool launchDiagnosticTools(const QVariantMap& parameters);
