#include "Host.h"

#include "core/KCoreApplication.h"
#include "platform/krt/dirs.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/SuiteSkin.h"

#include <QFile>

namespace {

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
    theSkin = new GallerySkin(&application);
    corvane::startSkin(*theSkin);
    if (!isShared)
        theSkin->removeGlobalSkinChangeSupport();
}

QStringList skinNames()
{
    return {KSkin::getDefaultLightSkinName(), KSkin::getDefaultDarkSkinName()};
}

QString skinTitle(const QString& name)
{
    return name == KSkin::getDefaultDarkSkinName() ? QCoreApplication::translate("Gallery", "Dark")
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

void saveUserColors()
{
    theSkin->saveUserCfg(userColorsFile());
}
