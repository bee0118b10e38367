#include "ui/theme/NuvoSkin.h"

#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/KStyleLoader.h"
#include "ui/icons/KFullPathIconMgr.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconSearchPathParser.h"
#include "ui/theme/KResourceLoader.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/NuvoSkinPrivate.h"

#include <QFontDatabase>

namespace {

constexpr int kDefaultPointSize = 9;

// The first installed family of the language's own list, at no less than the size that its script needs.
QFont localisedDefaultFont()
{
    const QStringList families = krt::l10n::getString("GUI_FONT").split(',', Qt::SkipEmptyParts);
    for (const QString& family : families) {
        QFont font(family.trimmed(), kDefaultPointSize);
        if (!font.exactMatch())
            continue;
        font.setPointSize(qMax(kDefaultPointSize, krt::l10n::getInt("GUI_FONT_SIZE_MIN")));
        return font;
    }
    return QFont(QFontDatabase::systemFont(QFontDatabase::GeneralFont).family(), kDefaultPointSize);
}

} // namespace

NuvoSkin::NuvoSkin(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    const krt::PerfMethodSpan span("NuvoSkin::NuvoSkin");
    KDrawHelper::attachSkin(this);
    d->iconPathParser = new KIconSearchPathParser(this);
    d->fontLoader = new KFontLoader(this);
    d->resourceLoader = new KResourceLoader(this);
    d->themeLoader = new KThemeLoader(this);
    d->styleLoader = new KStyleLoader(this);
    d->fullPathIcons = new KFullPathIconMgr(this, this);
    d->resourceLoader->setResourceDuplicationCheck(krt::product::isQuillShelllessMode(false));
    d->themeLoader->setIconPathParser(d->iconPathParser);
    d->themeLoader->setFontLoader(d->fontLoader);
    connect(this, &NuvoSkin::inner_skinChanged, this, &NuvoSkin::skinChanged, Qt::QueuedConnection);
}

NuvoSkin::~NuvoSkin()
{
    KDrawHelper::detachSkin(this);
}

IKThememLoader* NuvoSkin::getTheme() const
{
    return d->themeLoader;
}

IKResourceLoader* NuvoSkin::getResourceLoader() const
{
    return d->resourceLoader;
}

KFullPathIconMgr* NuvoSkin::getFullPathIconMgr() const
{
    return d->fullPathIcons;
}

QIcon NuvoSkin::generatedThemeIcon(const QObject*, const QIcon& icon)
{
    return icon;
}

QIcon NuvoSkin::bindIconStyleColor(const QIcon& icon, const QString&)
{
    return icon;
}

QString NuvoSkin::findObjectIconThemeName(const QObject*)
{
    return QString();
}

QString NuvoSkin::findNonAreaIconThemeName(const QString&)
{
    return QString();
}

void NuvoSkin::regIconThemeArea(const QObject*, const QString&, bool) {}

void NuvoSkin::regNonAreaIconTheme(const QStringList&, const QString&, bool) {}

void NuvoSkin::regCleanSurfaceArea(const QObject*, const QString&) {}

bool NuvoSkin::checkOnCleanSurfaceArea(const QObject*) const
{
    return false;
}

void NuvoSkin::autoSaveSkinPath(const QString&, const QString&) {}

void NuvoSkin::requestHdpiResInfo(const QString&, QString&, QString&) const {}

bool NuvoSkin::isPngPriority(const QString&) const
{
    return false;
}

QString NuvoSkin::getSkinPath(const QString&)
{
    return QString();
}

void NuvoSkin::onAfterChangeSkin(const QString&, const QString&) {}

bool NuvoSkin::isSkinAccess(const QString&)
{
    return false;
}

void NuvoSkin::setupXml() {}

void NuvoSkin::onOnlineSkinUpdated() {}

void NuvoSkin::resetXml(bool clearHooksAndSubThemes)
{
    d->skinInfo.name.clear();
    d->skinInfo.path.clear();
    d->iconPathParser->reset();
    d->themeLoader->resetXml(clearHooksAndSubThemes);
    d->resourceLoader->resetIconLoader();
    d->fontLoader->reset();
    d->fullPathIcons->resetIconLoader();
}

void NuvoSkin::clearMainResourceDataAndCache()
{
    d->resourceLoader->term();
    d->resourceLoader->updateIconCachePaths({}, QString());
}

void NuvoSkin::saveUserCfg(const QString& path)
{
    d->themeLoader->saveUserCfg(path);
}

void NuvoSkin::restoreUserCfg(const QString& path)
{
    d->themeLoader->restoreUserCfg(path);
}

void NuvoSkin::removeUserCfg(const QString& path)
{
    d->themeLoader->clearUserCfg();
    d->themeLoader->saveUserCfg(path);
}

NuvoSkinInfo NuvoSkin::getSkinInfo() const
{
    return d->skinInfo;
}

const NuvoSkinInfo& NuvoSkin::defaultBaseSkinInfo() const
{
    return d->defaultBaseSkin;
}

void NuvoSkin::setDefaultBaseSkinInfo(const NuvoSkinInfo& info)
{
    d->defaultBaseSkin = info;
}

bool NuvoSkin::isDefaultBaseSkin(const NuvoSkinInfo& info) const
{
    return info.name == d->defaultBaseSkin.name;
}

void NuvoSkin::setOldVersionSkinInfo(const NuvoSkinInfo& info)
{
    d->oldVersionSkin = info;
}

const NuvrDiviveInfo& NuvoSkin::diviveInfo() const
{
    return d->diviveInfo;
}

void NuvoSkin::setDiviveInfo(const NuvrDiviveInfo& info)
{
    d->diviveInfo = info;
}

void NuvoSkin::addSearchPath(const QString& folder)
{
    if (!d->searchPaths.contains(folder))
        d->searchPaths.append(folder);
}

void NuvoSkin::removeSearchPath(const QString& folder)
{
    d->searchPaths.removeAll(folder);
}

void NuvoSkin::setSkinChangeSlot(const std::function<void()>& slot)
{
    d->skinChangeSlot = slot;
}

void NuvoSkin::setStorePaletteName(bool store)
{
    d->storePaletteName = store;
}

bool NuvoSkin::needStorePaletteName() const
{
    return d->storePaletteName;
}

bool NuvoSkin::getLastSkinSwitchResult() const
{
    return d->lastSwitchResult;
}

void NuvoSkin::resetLastSkinSwitchResult()
{
    d->lastSwitchResult = false;
}

QFont NuvoSkin::getDefaultFont()
{
    static const QFont font =
        isSkinCenterV1() ? localisedDefaultFont() : QFont("Microsoft YaHei", kDefaultPointSize);
    return font;
}

double NuvoSkin::fontScalingFactor() const
{
    if (d->fontScalingFactor > 1e-12)
        return d->fontScalingFactor;
    const QFont defaultFont = getDefaultFont();
    const QFont userFont = d->themeLoader->getFont("_GlobalUserStyle", "text", defaultFont);
    if (userFont.pixelSize() > 0 && defaultFont.pixelSize() > 0)
        return double(userFont.pixelSize()) / defaultFont.pixelSize();
    if (userFont.pointSizeF() > 0 && defaultFont.pointSizeF() > 0)
        return userFont.pointSizeF() / defaultFont.pointSizeF();
    return 1.0;
}

void NuvoSkin::setFontScalingFactor(const double& factor)
{
    if (factor <= 0 || factor == d->fontScalingFactor)
        return;
    d->fontScalingFactor = factor;
    Q_EMIT fontScalingFactorChanged();
}

bool NuvoSkin::isSkinCenterV1()
{
    static const bool isFirstVersion = krt::kcmc::value("SkinCenter", "version") == "v1";
    return isFirstVersion;
}

void NuvoSkin::writeLog(const QString& message, bool warning, const QString& tag)
{
    if (message.isEmpty())
        return;
    const std::wstring component = tag.isEmpty() ? L"vuvizi" : tag.toStdWString();
    const std::wstring line = L"[KSkin]" + message.toStdWString();
    if (warning)
        KxLoggerLite::writeWarning(component, line);
    else
        KxLoggerLite::writeInfo(component, line);
}

#include "moc_NuvoSkin.cpp"
