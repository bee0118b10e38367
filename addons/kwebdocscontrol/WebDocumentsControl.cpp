/*
 * Runs one task as soon as the plugin is started: the factory creates the runner and passes it
 * RunningParams at once. Only a task named SecurityLabel has an effect: its params go to the page
 * object that is looked up by the task's uuid.
 */
#include "plugins/instance/IRunner.h"
#include "plugins/instance/KPlugin.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/security/IKDigitalAssetsManager.h"

namespace {

class WebDocumentsControl final : public IRunner
{
public:
    void invoke(const QVariantMap& task) override
    {
        KCloudSvrProxy* const cloud = corvane::cloudService();
        if (!cloud || task["name"] != "SecurityLabel")
            return;
        const QPointer<QObject> page =
            cloud->getDigitalAssetsManager()->getWebPluginsManager()->takeWebObject(task["uuid"].toString());
        // Called by name, so only an invokable setSecurityLabel(QVariantMap) is needed.
        if (page)
            QMetaObject::invokeMethod(page, "setSecurityLabel", Q_ARG(QVariantMap, task["params"].toMap()));
    }
};

} // namespace

extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin* plugin)
{
    auto* const control = new WebDocumentsControl;
    control->invoke(plugin->runContext()["RunningParams"].toMap());
    return control;
}
