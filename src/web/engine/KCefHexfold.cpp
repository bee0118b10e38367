#include "web/engine/KCefHexfold.h"

#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"

#include <QJsonArray>

namespace {

constexpr qint64 Project = KTessel::k_defalutProjectId;

void store(const QString& key, const QVariant& value)
{
    krt::kcc::flushWrite(krt::kcc::pluginPerfix() + "cef/" + key, value);
}

void storeIfNamed(const QJsonObject& values, const char* name, const char* key)
{
    if (!values[name].isUndefined() && !values[name].isNull())
        store(key, values[name].toVariant().toBool());
}

void storeSandbox(const QJsonObject& values)
{
    storeIfNamed(values, "enableCefSandbox", "CefSandboxEnable");
}

void storeSwap(const QJsonObject& values)
{
    storeIfNamed(values, "DisableSwapBeforeBrowserReady", "DisableSwapBeforeBrowserReady");
}

void storeIndependentBrowser(const QJsonObject& values)
{
    store("enableIndependentBrowserProcess", values["enableIndependentBrowserProcess"].toVariant().toBool());
}

void storeBrowserAppNames(const QJsonObject& values)
{
    for (const QJsonValue& application : values["appList"].toArray()) {
        if (application.isObject())
            store(application["appName"].toString() + "/browserAppName", application["browserAppName"].toString());
    }
}

void storeReportRates(const QJsonObject& values)
{
    krt::KCommonSettings settings;
    settings.beginGroup("Cef");
    if (values["cefPerfReportEnable"].isBool())
        settings.setValue("ReportEnable", values["cefPerfReportEnable"].toBool());
    if (values["cefPerfReportNormalRate"].isDouble())
        settings.setValue("NormalReportRate", int(values["cefPerfReportNormalRate"].toDouble()));
    if (values["cefPerfReportErrorRate"].isDouble())
        settings.setValue("ErrorReportRate", int(values["cefPerfReportErrorRate"].toDouble()));
}

constexpr struct
{
    qint64 groupId;
    void (*apply)(const QJsonObject& values);
} Options[] = {
    {69453, storeSandbox},         {71802, storeSwap},        {69861, storeIndependentBrowser},
    {69866, storeBrowserAppNames}, {71427, storeReportRates},
};

} // namespace

KCefChildHexfold::KCefChildHexfold(qint64 groupId, Apply apply, QObject* parent)
    : QObject(parent)
    , m_groupId(groupId)
    , m_apply(std::move(apply))
{
    KTessel* const tessel = KTessel::getInstance();
    if (!tessel)
        return;
    if (tessel->hasInitFinished(Project))
        this->apply();
    else
        tessel->addInitFinishedWatch(Project, this, SLOT(onHexfoldInitFinished(qint64)));
    tessel->addWatch(Project, m_groupId, this, SLOT(onHexfoldChanged(qint64, qint64)));
}

void KCefChildHexfold::onHexfoldInitFinished(qint64 projectId)
{
    if (projectId == Project)
        apply();
}

void KCefChildHexfold::onHexfoldChanged(qint64 projectId, qint64 groupId)
{
    if (projectId == Project && groupId == m_groupId)
        apply();
}

void KCefChildHexfold::apply() const
{
    const auto module = corvane::firstRemoteModule(m_groupId);
    const QJsonObject values = module ? module->valuesToJsonValue().toObject() : QJsonObject();
    if (!values.isEmpty())
        m_apply(values);
}

KCefHexfold::KCefHexfold()
{
    for (const auto& option : Options)
        new KCefChildHexfold(option.groupId, option.apply, this);
}

#include "moc_KCefHexfold.cpp"
