#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QString>

class IKThememLoader;
class NuvoSkin;

// The current skin, and the lookups that the skin itself needs while it reads its theme. The other lookups
// are in ui/draw/KDrawHelperTheme.h. GUI thread only.
namespace KDrawHelper {

// Returns the current skin, which is the one that was constructed first. Returns null if there is none.
CORVANE_EXPORT NuvoSkin* currentSkin();
// Returns the current skin's theme, or null if there is no skin.
CORVANE_EXPORT IKThememLoader* currentTheme();
// Makes `skin` the current one if there is none. Called by its constructor.
CORVANE_EXPORT void attachSkin(NuvoSkin* skin);
// Leaves no current skin if `skin` is the current one. Called by its destructor.
CORVANE_EXPORT void detachSkin(NuvoSkin* skin);

// Makes another skin the current one while this object exists.
class CORVANE_EXPORT UpdateDrawHlpSkinScope
{
public:
    explicit UpdateDrawHlpSkinScope(NuvoSkin* skin);
    ~UpdateDrawHlpSkinScope();
    Q_DISABLE_COPY(UpdateDrawHlpSkinScope)

private:
    NuvoSkin* m_previous;
};

// Returns the colour of the property, or `fallback` if the theme has none. `flag` has no effect.
CORVANE_EXPORT QColor getColorFromTheme(const QString& themeClass, const QString& property,
                                        const QColor& fallback, bool flag = true);
// Returns the number of the property, or `fallback` if the theme has none.
CORVANE_EXPORT int getHintFromTheme(const QString& themeClass, const QString& property, int fallback);
CORVANE_EXPORT bool isDarkSkin();

} // namespace KDrawHelper
