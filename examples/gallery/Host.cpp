/*
 * Sets up the look of the gallery and gives the rest of the program simple functions for its
 * skins. setUpSkin() creates the skin object and stores it in theSkin, which the functions for the
 * current skin, switching and saving use without a test for null, so it must run before them.
 */
#include "Host.h"

#include "OwnLook.h"

#include "core/KCoreApplication.h"
#include "ui/draw/NuvoAero.h"
#include "ui/icons/KFileIconProvider.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/SuiteSkin.h"

#include <QRegularExpression>

namespace {

// Shows each skin with the user's changes.
class GallerySkin : public KSkin
{
public:
    using KSkin::KSkin;

    void setupThemeXml(const NuvoSkinInfo& info) override
    {
        // The user's colors are applied before the base class sets up the theme, and the text
        // settings after it. Keep this order.
        ownlook::restoreColors(*this, info.name);
        KSkin::setupThemeXml(info);
        ownlook::restoreText(*this);
    }
};

// Defines the look of windows while the program runs. They have round corners.
class GalleryAero : public NuvoAero
{
public:
    using NuvoAero::NuvoAero;

    QVariant aeroSetting(const QString& key, const QVariant& defaultValue) const override
    {
        return m_settings.value(key, defaultValue);
    }
    bool setAeroSetting(const QString& key, const QVariant& value) override
    {
        m_settings[key] = value;
        return true;
    }

private:
    // Settings live only in this map, so changes are lost when the program ends. A key that isn't
    // in it gives the caller's default.
    QVariantMap m_settings{{"EnableNonSysShadowBorderRadius", true}};
};

GallerySkin* theSkin = nullptr;

} // namespace

void setUpSkin(KCoreApplication& application, bool isShared)
{
    new GalleryAero(&application);
    theSkin = new GallerySkin(&application);
    corvane::startSkin(*theSkin);
    KFileIconProvider::instance()->initIconItems({});
    if (!isShared)
        theSkin->removeGlobalSkinChangeSupport();
}

QStringList skinNames()
{
    return {KSkin::getDefaultLightSkinName(), KSkin::getDefaultDarkSkinName()};
}

QString skinTitle(const QString& name)
{
    if (name == KSkin::getDefaultDarkSkinName())
        return QCoreApplication::translate("Gallery", "Dark");
    if (name == KSkin::getDefaultLightSkinName())
        return QCoreApplication::translate("Gallery", "Light");
    // A downloaded skin, such as "2026plum".
    const QString title = QString(name).remove(QRegularExpression("^\\d+"));
    // "2026plum" loses its leading digits and becomes "Plum". A name of digits alone gives an
    // empty title.
    return title.left(1).toUpper() + title.mid(1);
}

QString currentSkinName()
{
    return theSkin->getSkinInfo().name;
}

bool switchSkin(const QString& name)
{
    // Choosing the current skin counts as success and doesn't load it again.
    return name == currentSkinName() || theSkin->switchSkin(name, false);
}

void saveUserColors()
{
    ownlook::saveColors(*theSkin);
}
