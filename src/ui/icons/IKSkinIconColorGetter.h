#pragma once

#include <QHash>
#include <QtGlobal>

class QColor;
class QIcon;
class QString;

// Provides the icon loader with information about recoloured icons. Implemented by the skin manager.
class IKSkinIconColorGetter
{
public:
    virtual ~IKSkinIconColorGetter() = default;

    // Returns the colours and theme class that the icon was recoloured with. Leaves both unchanged for other
    // icons.
    virtual void getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString& themeName) = 0;
    // Returns the cache key of the icon that a recoloured one was made from, or the icon's own.
    virtual qint64 getIconOriginalCacheKey(const QIcon& icon) = 0;
};
