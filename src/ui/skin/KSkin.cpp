#include "ui/skin/KSkinPrivate.h"

#include "core/IKPlatformAPIProxy.h"
#include "platform/Settings.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "ui/draw/KDrawHelperCache.h"
#include "ui/skin/KSkinDownloadMgr.h"
#include "ui/skin/KSkinGlobalSupports.h"
#include "ui/skin/KSkinPluginResouce.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/theme/KResourceLoader.h"
#include "ui/theme/SkinNames.h"

namespace {

// Returns the settings of the host's suite.
platform::Settings officeSettings(const NuvrDiviveInfo& suite)
{
    return platform::Settings(QSettings::UserScope, suite.settingsOrganization,
                              suite.settingsApplication + '/' + suite.settingsTopGroup + "/common");
}

// Returns the initial skin of a special edition, or an empty string. A product switch with the skin's name
// turns it on.
QString editionSkin()
{
    const QString name = krt::kcmc::value("SkinCenter", "editionSkin");
    return !name.isEmpty() && krt::kcmc::support(name) && !krt::product::isClassicUI() ? name : QString();
}

} // namespace

KSkin::KSkin(QObject* parent)
    : NuvoSkin(parent)
    , d(std::make_unique<Private>())
{
    d->uiControls = new KSkinUIControlMgr(this);
    d->downloads = new KSkinDownloadMgr(this);
    d->pluginResources = new KSkinPluginResouce(this);
    connect(d->uiControls, &KSkinUIControlMgr::serviceSurfaceDetected, this,
            &KSkin::uiStatisticsSurfaceDetected);
    getResourceLoader()->setIconSkinGetter(this);
}

KSkin::~KSkin()
{
    getResourceLoader()->setIconSkinGetter(nullptr);
}

KSkinUIControlMgr* KSkin::getUIControlMgr() const
{
    return d->uiControls;
}

KSkinDownloadMgr* KSkin::getSkinDownloadMgr() const
{
    return d->downloads;
}

QString KSkin::getDefaultLightSkinName()
{
    return corvane::lightSkinName();
}

QString KSkin::getDefaultDarkSkinName()
{
    return corvane::darkSkinName();
}

QString KSkin::getDefaultSkinCssFileName()
{
    return QStringLiteral("skin.css");
}

QString KSkin::getDefaultSkinThemeModePrefix()
{
    return QStringLiteral("skin_");
}

void KSkin::setupXml(const QString& xmlFileName)
{
    const krt::PerfMethodSpan span("KSkin::setupXml");
    const platform::Settings settings = officeSettings(diviveInfo());
    d->canRecolorIcons = settings.value("IsSupportChangeColor", true).toBool();
    d->userId = getLastSkinUsingUserId();
    QString skinName = getLastUsingSkin(d->userId, diviveInfo().hostId);

    d->isDevelopmentMode = settings.value("IsDevelopmentMode", false).toBool();
    if (d->isDevelopmentMode)
        addSearchPath(customThemesPath());
    addSearchPath(buildInThemesDivivePath());
    addSearchPath(customThemesDivivePath());

    adjustSkinName(xmlFileName, skinName);
    writeLog(
        QString("setupXml xmlFileName:%1, skinName:%2, userId:%3").arg(xmlFileName, skinName, d->userId));
    d->defaultSkinName = defaultBaseSkinInfo().name;
    switchSkin(krt::kcmc::support("SkinUse2018white") ? getDefaultLightSkinName() : skinName, false);
    connect(this, &KSkin::userThemeDataChanged, KDrawHelperCache::instance(),
            &KDrawHelperCache::onUserThemeDataChanged, Qt::UniqueConnection);
}

void KSkin::resetXml(bool clearHooksAndSubThemes)
{
    NuvoSkin::resetXml(clearHooksAndSubThemes);
}

void KSkin::adjustSkinName(const QString&, QString& skinName)
{
    const krt::PerfMethodSpan span("KSkin::adjustSkinName");
    if (isDeprecatedSkinName(skinName)) {
        skinName.clear();
        setUserUsingSkin(d->userId, skinName, diviveInfo().hostId);
    }
    if (!isSkinCenterV1() && autoSwitchSkin())
        skinName.clear();

    const QString defaultSkin = defaultBaseSkinInfo().name;
    if (skinName.isEmpty())
        skinName = editionSkin();
    if (skinName.isEmpty())
        skinName = defaultSkin;

    if (skinName == defaultSkin && getPlatformAPIProxy()->isDarkAppearance())
        skinName = getDefaultDarkSkinName();
    else if (skinName == getDefaultDarkSkinName() && getPlatformAPIProxy()->isLightAppearance())
        skinName = defaultSkin;
}

void KSkin::revertDefaultSkin()
{
    switchSkin(d->defaultSkinName, false);
}

void KSkin::resetMainResources()
{
    clearMainResourceDataAndCache();
}

void KSkin::resetDeviceDependentResources()
{
    d->recoloredIcons.clear();
}

bool KSkin::autoSwitchSkin() const
{
    return officeSettings(diviveInfo()).value("autoSwitchSkin", true).toBool();
}

void KSkin::disableAutoSwitchSkin() const
{
    officeSettings(diviveInfo()).setValue("autoSwitchSkin", false);
}

bool KSkin::isDevelopmentMode() const
{
    return d->isDevelopmentMode;
}

QString KSkin::customThemesRootPath() const
{
    return diviveInfo().customThemesRootPath;
}

QString KSkin::customThemesPath() const
{
    return customThemesRootPath() + '/' + userName();
}

QString KSkin::buildInThemesDivivePath() const
{
    return diviveInfo().officeRootPath + "/skins";
}

QString KSkin::customThemesDivivePath() const
{
    return isSkinCenterV1()
               ? buildInThemesDivivePath()
               : diviveInfo().officeRootPath + '/' + VuviziSkinUtil::getInstance().getSkinsFolderName();
}

QString KSkin::getSkinConfigPath() const
{
    return VuviziSkinUtil::getInstance().getSkinConfigPath();
}

QString KSkin::userCfgPath() const
{
    return QString("%1/%2/userCfg/%3.kuip").arg(customThemesRootPath(), userName(), diviveInfo().hostId);
}

void KSkin::saveUserCfg()
{
    if (isDefaultBaseSkin(getSkinInfo()))
        NuvoSkin::saveUserCfg(userCfgPath());
}

void KSkin::restoreUserCfg()
{
    NuvoSkin::restoreUserCfg(userCfgPath());
}

void KSkin::removeUserCfg()
{
    NuvoSkin::removeUserCfg(userCfgPath());
}

void KSkin::autoSaveSkinPath(const QString& skinName, const QString&)
{
    setUserUsingSkin(d->userId, skinName, QString("vekoffice"));
}

bool KSkin::isSkinAccess(const QString& skinName)
{
    KCompendSkinInfo info;
    bool isListComplete = false;
    return d->downloads->getPluginSkinCompendInfo(skinName, info, isListComplete) && isListComplete;
}

// Downloaded skins are in their plug-ins' folders with every version of the skin centre. Installed skins
// precede them, so that starting doesn't need the list of plug-ins.
bool KSkin::tryFindPluginSkin(const QString& skinName, NuvoSkinInfo& info)
{
    return NuvoSkin::tryFindPluginSkin(skinName, info) ||
           (!skinName.isEmpty() && !isSkinCenterV1() &&
            (tryFindInstalledSkin(skinName, info) ||
             tryBuildSkin(skinName, getSkinPathPluginsEx(skinName), info)));
}

void KSkin::setupThemeXml(const NuvoSkinInfo& info)
{
    NuvoSkin::setupThemeXml(info);
    static const bool isDefaultFontForced =
        VuviziSkinUtil::getInstance().getCommonSettingsValue("forcedUsingDefaultFont", true).toBool();
    if (info.name == defaultBaseSkinInfo().name && !krt::kcmc::support("SkinUse2018white") &&
        (!isDefaultFontForced || isSkinCenterV1()))
        restoreUserCfg();
}

void KSkin::onAfterChangeSkin(const QString& lastSkinName, const QString& skinName)
{
    const krt::PerfMethodSpan span("KSkin::onAfterChangeSkin");
    informOthersLater(
        QString("switchSkin for initiative global Inform. lastSkinName:%1 curSkinName:%2 userId:%3")
            .arg(lastSkinName, skinName, d->userId));
}

void KSkin::addGlobalSkinChangeSupport()
{
    if (!d->globalSupports) {
        d->globalSupports = new KSkinGlobalSupports(this);
        connect(d->globalSupports, &KSkinGlobalSupports::eventSignal, this, &KSkin::onSkinGlobalEvent);
    }
    d->globalSupports->add(KSkinGlobalSupports::SkinChange);
}

void KSkin::removeGlobalSkinChangeSupport()
{
    if (d->globalSupports)
        d->globalSupports->remove(KSkinGlobalSupports::SkinChange);
}

// Changes that another program has made aren't reported again.
void KSkin::informOthersLater(const QString& logLine)
{
    if (d->isInGlobalEvent || !d->globalSupports ||
        !d->globalSupports->contains(KSkinGlobalSupports::SkinChange))
        return;
    writeLog(logLine);
    QMetaObject::invokeMethod(this, &KSkin::onDelayedSkinChangeGlobalInform, Qt::QueuedConnection);
}

void KSkin::onDelayedSkinChangeGlobalInform()
{
    if (!d->globalSupports)
        return;
    d->globalSupports->activate(KSkinGlobalSupports::SkinChange);
    writeLog(QString("SkinChangeGlobalInformed. userId:%1").arg(d->userId));
}

void KSkin::onSkinGlobalEvent(int type, bool fromSelf)
{
    if (fromSelf || type != KSkinGlobalSupports::SkinChange)
        return;
    d->isInGlobalEvent = true;
    // The stored names are from before that change.
    d->lastSkins.clear();
    d->userId = localCachedUserId(false);
    // If the user hasn't chosen a skin, this program keeps its current one.
    if (!getLastUsingSkin(d->userId, diviveInfo().hostId).isEmpty())
        showSkinOf(d->userId);
    writeLog(QString("onSkinGlobalEvent:SkinChanged skinName:%1 userId:%2 host:%3")
                 .arg(getSkinInfo().name, d->userId, diviveInfo().hostId));
    d->isInGlobalEvent = false;
}

#include "moc_KSkin.cpp"
