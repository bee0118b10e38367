/*
 * Keeps one table from host widgets to the windows that paint their inner shadows, and another
 * from hash keys to finished pixmaps. A host must be registered by createWidget() before
 * addShadow() can find its window. The pixmaps don't depend on the hosts and are dropped when the
 * application is about to quit.
 */
#include "ui/windows/NuvoInnerShadowMaskManager.h"

#include "platform/PerApplication.h"

#include <QCoreApplication>

NuvoInnerShadowMaskManager::NuvoInnerShadowMaskManager(QObject* parent)
    : QObject(parent)
{
    // Images must be deleted before the connection to the window system is closed.
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] { m_patterns.clear(); });
}

NuvoInnerShadowMaskManager* NuvoInnerShadowMaskManager::instance()
{
    return perApplication<NuvoInnerShadowMaskManager>();
}

QWidget* NuvoInnerShadowMaskManager::createWidget(QWidget* host)
{
    auto* const window = new KInnerShadowWindow(host);
    window->setHost(host);
    m_windows[host] = window;
    // Uses the pointer only as a key, since the host is already being destroyed when the signal
    // arrives.
    connect(host, &QObject::destroyed, this, [this](QObject* object) { m_windows.remove(object); });
    // Qt shows children together with their parent, but a child added to a visible parent must be
    // shown explicitly.
    if (host->isVisible())
        window->show();
    return window;
}

QWidget* NuvoInnerShadowMaskManager::findWidget(QWidget* host) const
{
    return m_windows.value(host);
}

KInnerShadowWindow* NuvoInnerShadowMaskManager::findShadowWindow(const QWidget* widget) const
{
    // Starts with the widget itself, so a host can have a shadow too. Among nested hosts, the
    // nearest wins.
    for (const QObject* object = widget; object; object = object->parent()) {
        const auto found = m_windows.find(object);
        if (found != m_windows.end())
            return *found;
    }
    return nullptr;
}

void NuvoInnerShadowMaskManager::addShadow(QWidget* widget, KInnerShadowWindow::ShadowItem::ShadowTrend trend,
                                           const QMargins& margins)
{
    if (KInnerShadowWindow* const window = findShadowWindow(widget))
        window->addItem({widget, trend, margins});
}

unsigned int NuvoInnerShadowMaskManager::ringShadowCacheKey(const QColor& color, int radius, int thickness,
                                                            const QPoint& offset, int multiplier) const
{
    // The commas keep neighbouring numbers apart: 1 and 23 give "1,23", while 12 and 3 give
    // "12,3".
    return qHash(QString("%1,%2,%3,%4,%5,%6")
                     .arg(color.rgba())
                     .arg(radius)
                     .arg(thickness)
                     .arg(offset.x())
                     .arg(offset.y())
                     .arg(multiplier),
                 0);
}

bool NuvoInnerShadowMaskManager::hasShadowPatternCache(unsigned int key) const
{
    return m_patterns.contains(key);
}

QPixmap NuvoInnerShadowMaskManager::shadowPatternCache(unsigned int key) const
{
    // An unknown key gives a null pixmap.
    return m_patterns.value(key);
}

bool NuvoInnerShadowMaskManager::cacheShadowPattern(unsigned int key, const QPixmap& pattern)
{
    if (m_patterns.contains(key))
        return false;
    m_patterns.insert(key, pattern);
    return true;
}

#include "moc_NuvoInnerShadowMaskManager.cpp"
