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

// What a finished background depends on.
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

// Keeps large backgrounds with images painted, since windows repaint them often at one size. Empties itself
// when the skin changes. A child of the application; for the GUI thread only.
class CORVANE_EXPORT KDrawHelperCache : public QObject
{
    Q_OBJECT

public:
    static KDrawHelperCache* instance();

    // Only a background above 600 x 400 with theme images, which nothing but the key's values changes.
    static bool isCacheable(const QRect& rect, const QString& themeClass,
                            const KDrawHelper::KDrawBackGroundExArgs& args);
    static KDrawHelperCacheKey makeKey(const QRect& rect, const QString& themeClass,
                                       const QStyleOption* option,
                                       const KDrawHelper::KDrawBackGroundExArgs& args,
                                       double devicePixelRatio);

    // Null when there is none.
    QPixmap find(const KDrawHelperCacheKey& key);
    // True when the class missed the cache a moment ago: a window that is being resized fills it with sizes
    // that never come again.
    bool isThrottled(const QString& themeClass);
    void insert(const KDrawHelperCacheKey& key, const QPixmap& pixmap);
    void clear();

public Q_SLOTS:
    // The user changed something of the class.
    void onUserThemeDataChanged(const QString& skinName, const QString& themeClass, const QString& property,
                                const QStringList& values);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KDrawHelperCache(QObject* parent);
    void followCurrentSkin();
    void removeOldest(const QString& themeClass);

    QHash<KDrawHelperCacheKey, QPixmap> m_pixmaps;
    QHash<QString, QList<KDrawHelperCacheKey>> m_classKeys; // the oldest first
    QHash<QString, QElapsedTimer> m_lastMisses;
    QStringList m_classOrder; // the classes with pixmaps, the oldest first
    QPointer<NuvoSkin> m_skin;
};
