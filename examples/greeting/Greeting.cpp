#include "plugins/instance/IRunner.h"
#include "plugins/instance/KPlugin.h"
#include "ui/windows/NuvoContentDlg.h"

namespace {

class Greeting final : public IRunner
{
public:
    Greeting() { m_dialog.setOnlyButton(NuvoContentDlg::LeftButton); }
    void invoke(const QVariantMap& parameters) override
    {
        m_dialog.setTitle(KPlugin::tr("Hello, %1!").arg(parameters.value("to", "world").toString()));
        m_dialog.setContent(KPlugin::tr("This window belongs to a plug-in."));
        m_dialog.show();
        m_dialog.raise();
        m_dialog.activateWindow();
    }

private:
    NuvoContentDlg m_dialog;
};

} // namespace

// Runs the plug-in. The first call's parameters are in "RunningParams"; later calls are passed to invoke().
extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin* plugin)
{
    auto* const greeting = new Greeting;
    greeting->invoke(plugin->runContext()["RunningParams"].toMap());
    return greeting;
}
