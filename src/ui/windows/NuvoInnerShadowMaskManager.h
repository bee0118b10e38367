#pragma once

#include "ui/windows/KInnerShadowWindow.h"

#include <QHash>
#include <QPixmap>

// Knows what paints the shadows inside of which widget, and keeps the pictures of ring shadows for all of
// them. There is one, which lives as long as the application object.
class CORVANE_EXPORT NuvoInnerShadowMaskManager : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static NuvoInnerShadowMaskManager* instance();

    // From now on widgets inside the host can have shadows. The host owns the result.
    QWidget* createWidget(QWidget* host);
    // That of exactly this host, or null.
    QWidget* findWidget(QWidget* host) const;
    // Nothing happens where no ancestor of the widget is a host.
    void addShadow(QWidget* widget, KInnerShadowWindow::ShadowItem::ShadowTrend trend,
                   const QMargins& margins = QMargins());

    unsigned int ringShadowCacheKey(const QColor& color, int radius, int thickness, const QPoint& offset,
                                    int multiplier) const;
    bool hasShadowPatternCache(unsigned int key) const;
    QPixmap shadowPatternCache(unsigned int key) const;
    // False when there is one already, which stays.
    bool cacheShadowPattern(unsigned int key, const QPixmap& pattern);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit NuvoInnerShadowMaskManager(QObject* parent);
    KInnerShadowWindow* findShadowWindow(const QWidget* widget) const;

    QHash<const QObject*, QPointer<KInnerShadowWindow>> m_windows;
    QHash<unsigned int, QPixmap> m_patterns;
};
