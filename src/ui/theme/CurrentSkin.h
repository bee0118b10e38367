#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QString>

class IKThememLoader;
class NuvoSkin;

// The skin that every lookup asks, and the lookups that the skin itself needs while it reads its theme; the
// rest of them are in ui/draw/KDrawHelperTheme.h. For the GUI thread only.
namespace KDrawHelper {

// The first skin constructed becomes current and stays so until it dies.
CORVANE_EXPORT NuvoSkin* currentSkin();
// Null without a skin.
CORVANE_EXPORT IKThememLoader* currentTheme();
CORVANE_EXPORT void attachSkin(NuvoSkin* skin);
CORVANE_EXPORT void detachSkin(NuvoSkin* skin);

// Lookups ask another skin while this lives.
class CORVANE_EXPORT UpdateDrawHlpSkinScope
{
public:
    explicit UpdateDrawHlpSkinScope(NuvoSkin* skin);
    ~UpdateDrawHlpSkinScope();
    Q_DISABLE_COPY(UpdateDrawHlpSkinScope)

private:
    NuvoSkin* m_previous;
};

// Without a skin, or where its theme has no such value, the fallback comes back.
CORVANE_EXPORT QColor getColorFromTheme(const QString& themeClass, const QString& property,
                                        const QColor& fallback, bool flag = true);
CORVANE_EXPORT int getHintFromTheme(const QString& themeClass, const QString& property, int fallback);
CORVANE_EXPORT bool isDarkSkin();

} // namespace KDrawHelper
