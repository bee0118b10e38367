#pragma once

#include "ui/windows/KInnerShadowWindow.h"

#include <QHash>
#include <QPixmap>

// Manages the windows that paint shadows inside widgets, and a cache of images for ring shadows. Exists once,
// as long as the application object.
class CORVANE_EXPORT NuvoInnerShadowMaskManager : public QObject
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static NuvoInnerShadowMaskManager* instance();

    // Lets widgets inside the host have shadows. The host owns the returned widget.
    QWidget* createWidget(QWidget* host);
    // Returns the widget that createWidget() has returned for this host, or null.
    QWidget* findWidget(QWidget* host) const;
    // Gives the widget a shadow. Does nothing if no ancestor of the widget is a host.
    void addShadow(QWidget* widget, KInnerShadowWindow::ShadowItem::ShadowTrend trend,
                   const QMargins& margins = QMargins());

    unsigned int ringShadowCacheKey(const QColor& color, int radius, int thickness, const QPoint& offset,
                                    int multiplier) const;
    bool hasShadowPatternCache(unsigned int key) const;
    QPixmap shadowPatternCache(unsigned int key) const;
    // Stores the image. If there is one for the key already, returns false and leaves it unchanged.
    bool cacheShadowPattern(unsigned int key, const QPixmap& pattern);

private:
    template<typename Object>
    friend Object* perApplication();
    explicit NuvoInnerShadowMaskManager(QObject* parent);
    KInnerShadowWindow* findShadowWindow(const QWidget* widget) const;

    QHash<const QObject*, QPointer<KInnerShadowWindow>> m_windows;
    QHash<unsigned int, QPixmap> m_patterns;
};
