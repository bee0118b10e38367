#include "ui/skin/SuiteSkin.h"

#include "core/PathHelpers.h"
#include "core/PluginFinder.h"
#include "platform/HeapMemory.h"
#include "platform/krt/dirs.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/SkinPalette.h"
#include "ui/theme/VuviZiRes.h"

#include <QApplication>
#include <QFileInfo>
#include <QFont>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformtheme.h>

namespace {

// The name of the programs that share the user's skin, and of the values that they have in common.
const QString Suite = QStringLiteral("vekoffice");

// The memory that fonts, the theme and a small window take from the heap. With a larger value, programs would
// use more memory than they need.
constexpr std::size_t FirstWindowMemory = 1800 * 1024;

NuvrDiviveInfo describeSuite(const QString& skinFolder)
{
    NuvrDiviveInfo suite;
    suite.hostId = Suite;
    suite.appName = QCoreApplication::applicationName();
    if (!QFileInfo::exists(skinFolder + '/' + suite.appName + ".kuip"))
        suite.appName = Suite;
    suite.settingsOrganization = "Halvane";
    suite.settingsTopGroup = "6.0";
    suite.settingsApplication = "divive";
    suite.officeRootPath = krt::dirs::resources();
    suite.customThemesRootPath = krt::dirs::diviveData() + "/themes";
    return suite;
}

} // namespace

double corvane::desktopTextScale()
{
    constexpr double least = 9;
    constexpr double most = 11;
    const QPlatformTheme* const desktop = QGuiApplicationPrivate::platformTheme();
    const QFont* const font = desktop ? desktop->font(QPlatformTheme::SystemFont) : nullptr;
    const double size = font ? font->pointSizeF() : 0;
    return size <= 0 ? 1.0 : size / qBound(least, size, most);
}

KSkin* corvane::startSkin()
{
    platform::growHeap(FirstWindowMemory);
    auto* skin = new KSkin(QCoreApplication::instance());
    startSkin(*skin);
    return skin;
}

void corvane::startSkin(KSkin& skin)
{
    VuviZiRes::ensureTranslator(); // for widgets that don't load the toolkit's texts themselves
    if (!KMorphManager::ofApplication())
        new KMorphManager(QCoreApplication::instance());
    Scaling::setUIFontScaleFactor(1.0); // sizes that depend on the font use the screen's scale from now on

    const QString name = KSkin::getDefaultLightSkinName();
    const QString folder = krt::dirs::resources("skins/" + name);
    skin.setDiviveInfo(describeSuite(folder));
    NuvoSkinInfo base;
    if (!skin.tryBuildSkin(name, folder, base))
        NuvoSkin::writeLog("startSkin: no skin in " + folder, true);
    skin.setDefaultBaseSkinInfo(base);
    // Standard widgets have the suite's font size, independently of the desktop's font.
    skin.getTheme()->setDefaultFont(NuvoSkin::getDefaultFont());
    skin.addGlobalSkinChangeSupport();
    skin.setupXml(skin.diviveInfo().appName);
    // Downloads the shown skin's newer version, if it has one, for the next start.
    const NuvoSkinInfo& shown = skin.getSkinInfo();
    if (isPathInAddonPool(shown.path))
        pluginFinder().whenListed(&skin, [name = shown.name] { pluginFinder().load(name); });
    // If the user has chosen a size in the suite, uses that one.
    if (skin.fontScalingFactor() == 1.0)
        skin.setFontScalingFactor(desktopTextScale());
    Scaling::setUIFontScaleFactor(skin.fontScalingFactor()); // buttons and rows grow with the text
    QObject::connect(qGuiApp, &QGuiApplication::paletteChanged, &skin, &SkinPalette::replaceDesktops,
                     Qt::QueuedConnection);
    // Programs can set their own icon before or after this call.
    if (QApplication::windowIcon().isNull())
        QApplication::setWindowIcon(KDrawHelper::loadIcon("program_default"));
}

bool corvane::chooseSkin(const QString& name)
{
    auto* skin = qobject_cast<KSkin*>(KDrawHelper::currentSkin());
    if (skin && !skin->isAvailableSkinName(name)) {
        NuvoSkin::writeLog("chooseSkin: a skin's name must begin with a year from 2023: " + name, true);
        return false;
    }
    if (!skin || skin->tryFindSkin(name).name != name) {
        NuvoSkin::writeLog("chooseSkin: there is no skin " + name, true);
        return false;
    }
    // Otherwise, every start would show the default skin.
    skin->disableAutoSwitchSkin();
    skin->setUserUsingSkin(skin->getUserId(), name, QStringList{skin->diviveInfo().hostId});
    skin->addCurrentUserSkinHistory(name);
    return skin->getSkinInfo().name == name || skin->switchSkin(name, false);
}
