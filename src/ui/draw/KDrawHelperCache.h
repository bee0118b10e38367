#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QHash>
#include <QList>
#include <QObject>
#include <QPixmap>
#include <QPointer>
#include <QSize>
#include <QString>
#include <QStringList>
#include <QStyle>

class NuvoSkin;
class QStyleOption;

namespace KDrawHelper {
struct KDrawBackGroundExArgs;
}

// The values that a painted background depends on.
struct KDrawHelperCacheKey
{
    QString themeClass;
    QSize size;
    double devicePixelRatio = 1.0;
    int state = 0;
    int roundFlags = 0;
    int radius = 0;
    bool layer = false;
    bool fixedGeometry = false;
};

bool operator==(const KDrawHelperCacheKey& a, const KDrawHelperCacheKey& b);
uint qHash(const KDrawHelperCacheKey& key, uint seed = 0);

// A cache of painted large backgrounds with images, because windows repaint them often in the same size.
// Cleared when the skin changes. Owned by the application. GUI thread only.
class CORVANE_EXPORT KDrawHelperCache : public QObject
{
    Q_OBJECT

public:
    static KDrawHelperCache* instance();

    // Returns whether the background can be cached: it is larger than 600 x 400 pixels, has images of the
    // theme, and depends only on the key's values.
    static bool isCacheable(const QRect& rect, const QString& themeClass,
                            const KDrawHelper::KDrawBackGroundExArgs& args);
    static KDrawHelperCacheKey makeKey(const QRect& rect, const QString& themeClass,
                                       const QStyleOption* option,
                                       const KDrawHelper::KDrawBackGroundExArgs& args,
                                       double devicePixelRatio);

    // Returns the painted background, or null if it isn't in the cache.
    QPixmap find(const KDrawHelperCacheKey& key);
    // Returns whether this function was already called for the class a moment ago, as it is while a window is
    // resized. The background shouldn't be cached then, because its many sizes would fill the cache.
    bool isThrottled(const QString& themeClass);
    void insert(const KDrawHelperCacheKey& key, const QPixmap& pixmap);
    void clear();

public Q_SLOTS:
    // Removes the class's backgrounds after the user has changed one of its values.
    void onUserThemeDataChanged(const QString& skinName, const QString& themeClass, const QString& property,
                                const QStringList& values);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KDrawHelperCache(QObject* parent);
    void followCurrentSkin();
    void removeOldest(const QString& themeClass);

    QHash<KDrawHelperCacheKey, QPixmap> m_pixmaps;
    QHash<QString, QList<KDrawHelperCacheKey>> m_classKeys; // oldest first
    QHash<QString, QElapsedTimer> m_lastMisses;
    QStringList m_classOrder; // classes with pixmaps, oldest first
    QPointer<NuvoSkin> m_skin;
};
