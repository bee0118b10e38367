#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QIcon>
#include <QPair>
#include <QString>
#include <QStringList>
#include <QVector>

class QFileInfo;
class QObject;

// Icons of the current skin by name. An icon is loaded when it is first measured or painted, and follows the
// skin and its colours. Without a skin, icons are null. GUI thread only, unless a function says otherwise.
namespace KDrawHelper {

// The size class of an icon's drawing.
enum IconDimension {
    IconDimensionAny = -1,
    IconDimensionSmall = 0,
    IconDimensionMedium = 1,
    IconDimensionLarge = 2,
};

// Returns the icon with the given name. For different normal, hover, pressed and disabled looks, give up to
// four names separated by ";". For the menu of a tray icon, use QIcon(icon.pixmap(size)): otherwise, the
// desktop only gets the name, which it doesn't know.
CORVANE_EXPORT QIcon loadIcon(const QString& name);
// Returns the icon in the colours of the area that object belongs to.
CORVANE_EXPORT QIcon loadIcon(const QString& name, const QObject* object,
                              IconDimension dimension = IconDimensionAny);
// Returns an icon of pixmaps in the given size. It doesn't follow the skin.
CORVANE_EXPORT QIcon loadIcon(const QSize& size, const QString& normal, const QString& hover,
                              const QString& down, const QString& disabled, QIcon::State state = QIcon::Off);
// Returns the icon that an image property of a theme class names.
CORVANE_EXPORT QIcon loadIconFromImageHRef(const QString& themeClass, const QString& property);
// Returns the icon of a file, or of several as described in KFullPathIconEngine.
CORVANE_EXPORT QIcon loadFullPathIcon(const QString& path);
// Returns the icon of a file with several sizes, such as an ICO file. Doesn't need a skin.
CORVANE_EXPORT QIcon loadIcoIcon(const QString& path);
// Returns the icon of a file or folder, see KFileIconProvider. Doesn't need a skin.
CORVANE_EXPORT QIcon loadIcon(const QFileInfo& info, bool typeOnly, bool nonLocal);
// Returns the icon for files with the suffix, which has no dot. If `online` is set, documents of the suite
// have their icon for online files. Images, audio and video files only have an icon if `media` is set. For an
// unknown suffix, returns a null icon: use loadIcon("format_fill_other") instead.
CORVANE_EXPORT QIcon loadFileIconBySuffix(const QString& suffix, bool online, bool media);
// Returns the icon for a file type of KFileFilter, like loadFileIconBySuffix().
CORVANE_EXPORT QIcon loadFileIconByType(const QString& kind, bool online, bool media);
// Returns the icon as PNG data in the colours of colorGroup. Thread-safe. Waits for the GUI thread.
CORVANE_EXPORT QByteArray getSkinIconByteData(const QString& iconName, const QString& colorGroup, int width,
                                              int height);

// Returns the icon in the colours of a group, or unchanged if the group has none.
CORVANE_EXPORT QIcon bindIconStyleColor(const QIcon& icon, const QString& colorGroup);
// Returns the icon in the colours of the area that object belongs to, or unchanged if it belongs to none.
CORVANE_EXPORT QIcon bindIconStyleColor(const QIcon& icon, const QObject* object);
// Returns the icon in the colours of the group that iconName was added to, or unchanged if there is none.
CORVANE_EXPORT QIcon bindIconStyleColorByIconName(const QIcon& icon, const QString& iconName);
// Adds icons to a colour group.
CORVANE_EXPORT bool regIconColorGroup(const QStringList& iconNames, const QString& groupName);
// Adds the area of an object to a colour group. If groupName is empty, uses the name of the object's class.
CORVANE_EXPORT bool regIconColorGroup(const QObject* object, const QString& groupName);

// Returns "name;name-hover;name-down".
CORVANE_EXPORT QString completeIconName(const QString& name);

// Adds a folder of PNG files (type 1) or SVG files (type 2), which is searched before the skin's own.
CORVANE_EXPORT bool addIconSearchDir(int type, const QString& folder);
CORVANE_EXPORT const QVector<QPair<QString, QString>>& getIconSearchDir();
CORVANE_EXPORT const QHash<QString, QStringList>& getIconSubPackageDirs();
// Removes the stored icon. The next request searches its files again.
CORVANE_EXPORT void removeIcon(const QString& name);

} // namespace KDrawHelper
