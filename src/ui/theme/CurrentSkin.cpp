/*
 * Keeps one global pointer to the current skin and answers theme lookups through it. Skins attach
 * and detach themselves, and a scope object can swap the pointer for a while. Without a skin,
 * lookups return the caller's fallback.
 */
#include "ui/theme/CurrentSkin.h"

#include "ui/theme/IKThememLoader.h"
#include "ui/theme/NuvoSkin.h"

namespace KDrawHelper {

namespace {

// Not owned.
NuvoSkin* theCurrentSkin = nullptr;

} // namespace

NuvoSkin* currentSkin()
{
    return theCurrentSkin;
}

IKThememLoader* currentTheme()
{
    return theCurrentSkin ? theCurrentSkin->getTheme() : nullptr;
}

void attachSkin(NuvoSkin* skin)
{
    if (!theCurrentSkin)
        theCurrentSkin = skin;
}

void detachSkin(NuvoSkin* skin)
{
    // Other existing skins don't move up; the pointer stays null until the next attachSkin().
    if (theCurrentSkin == skin)
        theCurrentSkin = nullptr;
}

UpdateDrawHlpSkinScope::UpdateDrawHlpSkinScope(NuvoSkin* skin)
    : m_previous(theCurrentSkin)
{
    theCurrentSkin = skin;
}

UpdateDrawHlpSkinScope::~UpdateDrawHlpSkinScope()
{
    // Nested scopes must end in reverse order, or an outdated pointer is restored.
    theCurrentSkin = m_previous;
}

QColor getColorFromTheme(const QString& themeClass, const QString& property, const QColor& fallback,
                         bool flag)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getColor(themeClass, property, fallback, nullptr, flag) : fallback;
}

int getHintFromTheme(const QString& themeClass, const QString& property, int fallback)
{
    IKThememLoader* const loader = currentTheme();
    return loader ? loader->getHint(themeClass, property, fallback) : fallback;
}

bool isDarkSkin()
{
    return getHintFromTheme(QStringLiteral("CommonPalette"), QStringLiteral("is-dark-skin"), 0) != 0;
}

} // namespace KDrawHelper
