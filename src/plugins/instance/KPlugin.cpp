#include "plugins/instance/KPlugin.h"

#include "plugins/instance/KPluginAbilityProvider.h"
#include "plugins/instance/KPluginPrivate.h"

#include <QMetaEnum>

KPlugin::KPlugin(const Attribute& attribute, bool allowFallback)
    : d(new KPluginPrivate(this, attribute, allowFallback))
{
    // Runners pass this type to slots by name.
    static const int type = qRegisterMetaType<KPlugin::RunStatus>("KPlugin::RunStatus");
    Q_UNUSED(type);
}

KPlugin::~KPlugin()
{
    delete d;
}

bool KPlugin::init()
{
    return d->init();
}

void KPlugin::term()
{
    d->term();
}

KPlugin::State KPlugin::load(uint options, uint loadMode)
{
    return d->load(options, loadMode);
}

KPlugin::State KPlugin::state() const
{
    return d->state();
}

void KPlugin::cancel()
{
    d->cancel();
}

void KPlugin::abandon()
{
    d->abandon();
}

void KPlugin::setLoadScene(uint callSource, uint downloadReason)
{
    d->setLoadScene(callSource, downloadReason);
}

bool KPlugin::touchByManual() const
{
    return d->touchByManual();
}

bool KPlugin::isOnlinePlugin() const
{
    return d->isOnlinePlugin();
}

bool KPlugin::isSetupPlugin() const
{
    return d->isSetupPlugin();
}

QVariant KPlugin::getProp(const char* name) const
{
    return d->prop(name);
}

bool KPlugin::setProp(const char* name, const QVariant& value)
{
    return d->setProp(name, value);
}

QString KPlugin::convertState(State state)
{
    return QMetaEnum::fromType<State>().valueToKey(state);
}

KPlugin::State KPlugin::convertState(const QString& name)
{
    return State(QMetaEnum::fromType<State>().keyToValue(name.toLocal8Bit().constData()));
}

QString KPlugin::localPath() const
{
    return d->localPath();
}

QString KPlugin::resourcePath() const
{
    return d->resourcePath();
}

QString KPlugin::frameworkFilePath(const QString& relativePath) const
{
    return d->frameworkFilePath(relativePath);
}

QString KPlugin::resourceFilePath(const QString& relativePath) const
{
    return d->resourceFilePath(relativePath);
}

bool KPlugin::getLocalAttr(Attribute& attribute) const
{
    return d->getLocalAttr(attribute);
}

bool KPlugin::isSupportFeature(const QString& name) const
{
    KPluginAbilityProvider* const provider = d->abilityProvider();
    return provider && provider->isSupportFeature(name);
}

bool KPlugin::isSupportDependAbility(const QVariant& ability) const
{
    KPluginAbilityProvider* const provider =
        ability.canConvert<KPluginAbilityInfo>() ? d->abilityProvider() : nullptr;
    return provider && provider->isSupportAbility(ability.value<KPluginAbilityInfo>());
}

bool KPlugin::isDependsSatisfied() const
{
    return d->abilityDepender.isDependsSatisfied();
}

const QStringList& KPlugin::getWaitResourcePluginList() const
{
    return d->abilityDepender.waitResourcePluginList();
}

QMap<QString, QByteArray> KPlugin::getOnlineData() const
{
    return d->getOnlineData();
}

QByteArray KPlugin::getOnlineData(const QString& key) const
{
    return d->getOnlineData(key);
}

QStringList KPlugin::getOnlineDataKey() const
{
    return d->getOnlineDataKey();
}

uint KPlugin::run(const QVariantMap& context)
{
    return d->running.run(context);
}

bool KPlugin::runSucceed() const
{
    return d->running.status == Run_Succeed;
}

QVariantMap KPlugin::runContext() const
{
    return d->running.context;
}

IRunner* KPlugin::getRunner() const
{
    return d->running.runner;
}

void KPlugin::setRunner(IRunner* runner)
{
    d->running.runner = runner;
}

void KPlugin::invokeWebPluginApi(const QVariantMap& parameters)
{
    d->running.invoke(parameters);
}

void KPlugin::addNameSpaceTojs()
{
    d->running.addNameSpaceTojs();
}

QString KPlugin::getDownloadErrlog() const
{
    return d->downloadErrlog;
}

KDownloadErrorInfo KPlugin::getDownloadErrorInfo() const
{
    return d->downloadErrorInfo();
}

void KPlugin::onRunPluginFinished(KPlugin::RunStatus status)
{
    d->running.finish(status);
}

#include "moc_KPlugin.cpp"
