/*
 * Builds an icon from downloaded files and repaints the widgets that have shown it. A file counts
 * only if its name has been marked as available and it exists in a search folder. Finished icons
 * are exchanged with the cache helper: ensureLoaded() asks it first, and loadIcon() gives it each
 * complete icon.
 */
#include "services/icons/KOnlineIconEngine.h"

#include "services/icons/IOnlineIconCacheHelper.h"

#include <QFile>
#include <QPainter>

KOnlineIconEngine::~KOnlineIconEngine() = default;

void KOnlineIconEngine::setCacheHelper(IOnlineIconCacheHelper* helper)
{
    m_cacheHelper = helper;
}

void KOnlineIconEngine::setNameAvailable(const QString& name)
{
    m_availableNames.insert(name);
}

bool KOnlineIconEngine::hasFile(const QString& name) const
{
    const QVector<IconDir>& dirs = searchDirs();
    return m_availableNames.contains(name) && std::any_of(dirs.begin(), dirs.end(), [&](const IconDir& dir) {
               return QFile::exists(dir.first + '/' + name + '.' + dir.second);
           });
}

void KOnlineIconEngine::reloadWithName(const QString& name)
{
    setIconName(name);
    reset();
    load();
    updatePaintedWidgets();
}

void KOnlineIconEngine::paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state)
{
    // The device can also be a pixmap, for example, which needs no later update. Deleted widgets
    // leave null pointers, which are dropped when a new widget is added.
    if (auto* const widget = dynamic_cast<QWidget*>(painter->device())) {
        if (!m_paintedWidgets.contains(widget)) {
            m_paintedWidgets.removeAll(nullptr);
            m_paintedWidgets.append(widget);
        }
    }
    KIconEngine::paint(painter, rect, mode, state);
}

void KOnlineIconEngine::ensureLoaded()
{
    if (isLoaded())
        return;
    if (m_cacheHelper) {
        // Comes before the cache lookup, so that the colours are set whether or not an icon is
        // stored.
        m_cacheHelper->applyIconColors();
        QIcon icon;
        if (m_cacheHelper->tryGetCachedIcon(icon))
            return takeIcon(icon);
    }
    KIconEngine::ensureLoaded();
}

void KOnlineIconEngine::loadIcon()
{
    const IconFiles files = findOnlineFiles(iconName());
    addFiles(files);
    const int nameCount = iconName().split(';', Qt::SkipEmptyParts).size();
    // An incomplete icon isn't stored, so that a later load looks for the rest: "a;b" with only
    // b's file gives 1 file for 2 names.
    if (m_cacheHelper && !files.isEmpty() && files.size() == nameCount)
        m_cacheHelper->storeCachedIcon(icon());
}

// The first available file determines the type of all.
KIconEngine::IconFiles KOnlineIconEngine::findOnlineFiles(const QString& names)
{
    // Keeps empty parts, because the position selects the mode: in "a;;c", c has index 2.
    const QStringList parts = names.split(';');
    IconFiles files;
    for (const auto& [folder, extension] : searchDirs()) {
        const IconType type = extension == "svg" ? IconTypeSvg : IconTypePng;
        for (int i = 0; i < qMin(parts.size(), int(std::size(ModesOfNames))); ++i) {
            const QString path = folder + '/' + parts[i] + '.' + extension;
            // If svg is searched first, a exists only as png and b only as svg, "a;b" gets only b.
            // type() is compared only once a file has set it.
            if (m_availableNames.contains(parts[i]) && (files.isEmpty() || this->type() == type) &&
                QFile::exists(path)) {
                setType(type);
                files.append({path, ModesOfNames[i]});
            }
        }
    }
    return files;
}

void KOnlineIconEngine::updatePaintedWidgets()
{
    for (QWidget* widget : qAsConst(m_paintedWidgets)) {
        if (widget)
            widget->update();
    }
}
