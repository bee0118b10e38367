#pragma once

#include <QHash>
#include <QtGlobal>

class QColor;
class QIcon;
class QString;

// What the icon loader asks of the skin manager about icons that it has recoloured.
class IKSkinIconColorGetter
{
public:
    virtual ~IKSkinIconColorGetter() = default;

    // The colours and the theme class that the icon was recoloured with; both stay as they are for an icon
    // that wasn't.
    virtual void getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString& themeName) = 0;
    // The cache key of the icon that a recoloured one was made from, else its own.
    virtual qint64 getIconOriginalCacheKey(const QIcon& icon) = 0;
};
