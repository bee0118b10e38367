#include "Host.h"

#include "core/KCoreApplication.h"
#include "platform/krt/dirs.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/IKThememLoader.h"

#include <QFile>

namespace {

const QString LightSkin = QStringLiteral("2018white");
const QString DarkSkin = QStringLiteral("2018white_dark");

QString userColorsFile()
{
    return krt::dirs::diviveData() + "/themes/gallery.kuip";
}

// Every skin is shown with the colours that the user has changed.
class GallerySkin : public KSkin
{
public:
    using KSkin::KSkin;

    void setupThemeXml(const NuvoSkinInfo& info) override
    {
        KSkin::setupThemeXml(info);
        if (QFile::exists(userColorsFile()))
            restoreUserCfg(userColorsFile());
    }
};

GallerySkin* theSkin = nullptr;

} // namespace

void setUpSkin(KCoreApplication& application, bool isShared)
{
    new KMorphManager(&application);
    NuvoStyle::setUIFontScaleFactor(1.0); // sizes that follow the font take the screen's scale from here
    theSkin = new GallerySkin(&application);

    NuvrDiviveInfo suite;
    suite.hostId = "vekoffice";
    suite.appName = "gallery";
    suite.settingsOrganization = "Halvane";
    suite.settingsTopGroup = "6.0";
    suite.settingsApplication = "divive";
    suite.officeRootPath = krt::dirs::resources();
    suite.customThemesRootPath = krt::dirs::diviveData() + "/themes";
    theSkin->setDiviveInfo(suite);

    NuvoSkinInfo base;
    base.name = LightSkin;
    base.path = krt::dirs::resources("skins/" + LightSkin);
    base.colorXml = base.path + "/gallery.kuip";
    base.style = "NuvoStyle";
    theSkin->setDefaultBaseSkinInfo(base);
    // Standard widgets write in the same size as the suite's own, whatever the desktop's font is.
    theSkin->getTheme()->setDefaultFont(NuvoSkin::getDefaultFont());
    if (isShared)
        theSkin->addGlobalSkinChangeSupport();
    theSkin->setupXml(suite.appName);
}

QStringList skinNames()
{
    return {LightSkin, DarkSkin};
}

QString skinTitle(const QString& name)
{
    return name == DarkSkin ? QCoreApplication::translate("Gallery", "Dark")
                            : QCoreApplication::translate("Gallery", "Light");
}

QString currentSkinName()
{
    return theSkin->getSkinInfo().name;
}

bool switchSkin(const QString& name)
{
    return name == currentSkinName() || theSkin->switchSkin(name, false);
}

void chooseSkin(const QString& name)
{
    // From now on the user's choice counts, also at the next start and in the suite's other programs.
    theSkin->disableAutoSwitchSkin();
    theSkin->setUserUsingSkin(theSkin->getUserId(), name, QStringList{theSkin->diviveInfo().hostId});
    switchSkin(name);
}

void saveUserColors()
{
    theSkin->saveUserCfg(userColorsFile());
}
