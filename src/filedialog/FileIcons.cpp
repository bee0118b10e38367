/*
 * Gets file icons from the shared provider and falls back to drawn ones when it has none. Both
 * functions first pass through readyProvider(), which may return null, so each has a path without
 * a provider.
 */
#include "filedialog/FileIcons.h"

#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconProvider.h"

namespace {

// Returns the provider of file icons. Loads its icons if the program hasn't done so.
KFileIconProvider* readyProvider()
{
    KFileIconProvider* const icons = KFileIconProvider::instance();
    if (icons && !icons->hasIconItems())
        icons->initIconItems({});
    return icons;
}

} // namespace

QIcon fileIconOfName(const QString& name)
{
    const QFileInfo file(name);
    KFileIconProvider* const icons = readyProvider();
    // Tries three sources in turn: the provider, the icon for the suffix, and the general icon.
    QIcon icon = icons ? icons->icon(file, true, false) : QIcon();
    if (icon.isNull())
        icon = KDrawHelper::loadFileIconBySuffix(file.suffix(), false, true);
    return icon.isNull() ? KDrawHelper::loadIcon("format_fill_other") : icon;
}

QIcon fileIconFor(const QObject* list, const QFileInfo& file)
{
    QIcon icon;
    KFileIconProvider* const icons = readyProvider();
    // The list is the receiver of a later icon, hence the cast.
    if (!icons || !icons->getIconAsync(const_cast<QObject*>(list), file, true, icon))
        icon = KDrawHelper::loadIcon("format_fill_other");
    return icon;
}
