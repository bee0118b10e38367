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
    // Returns the cache key of the icon from which a recoloured icon was made. For other icons, returns their
    // own key.
    virtual qint64 getIconOriginalCacheKey(const QIcon& icon) = 0;
};
