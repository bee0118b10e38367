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

// Icons of the current skin by name. An icon is loaded when it is first measured or painted, and it follows
// the skin and its colours by itself. Without a skin there are none. For the GUI thread, except where a
// function says otherwise.
namespace KDrawHelper {

// The size class of the drawing: small, medium or large.
enum IconDimension {
    IconDimensionAny = -1,
    IconDimensionSmall = 0,
    IconDimensionMedium = 1,
    IconDimensionLarge = 2,
};

// One name, or up to four separated by ";" for the normal, hover, pressed and disabled icon.
CORVANE_EXPORT QIcon loadIcon(const QString& name);
// In the icon colours of the area that the object belongs to.
CORVANE_EXPORT QIcon loadIcon(const QString& name, const QObject* object,
                              IconDimension dimension = IconDimensionAny);
// Fixed pixmaps of one size, made of the named icons as they look now.
CORVANE_EXPORT QIcon loadIcon(const QSize& size, const QString& normal, const QString& hover,
                              const QString& down, const QString& disabled, QIcon::State state = QIcon::Off);
// The icon that a theme class names in an image property.
CORVANE_EXPORT QIcon loadIconFromImageHRef(const QString& themeClass, const QString& property);
// An icon file, or several as KFullPathIconEngine describes.
CORVANE_EXPORT QIcon loadFullPathIcon(const QString& path);
// An icon file with several sizes, such as an .ico. Needs no skin.
CORVANE_EXPORT QIcon loadIcoIcon(const QString& path);
// The icon of a file or folder, as KFileIconProvider describes. Needs no skin.
CORVANE_EXPORT QIcon loadIcon(const QFileInfo& info, bool typeOnly, bool nonLocal);
// The icon of a file by the suffix of its name, without a dot, or by the kind that KFileFilter knows it as.
// Documents of the suite have other icons online. Pictures, audio and video have icons only when they are
// asked for, as where no preview stands in their place. An unknown suffix has a null icon; take
// loadIcon("format_fill_other") for it.
CORVANE_EXPORT QIcon loadFileIconBySuffix(const QString& suffix, bool online, bool media);
CORVANE_EXPORT QIcon loadFileIconByType(const QString& kind, bool online, bool media);
// The icon in its colours at that size, as PNG. From any thread; waits for the skin's.
CORVANE_EXPORT QByteArray getSkinIconByteData(const QString& iconName, const QString& colorGroup, int width,
                                              int height);

// The icon in the colours of a group or of an object's area; as it is where there are none.
CORVANE_EXPORT QIcon bindIconStyleColor(const QIcon& icon, const QString& colorGroup);
CORVANE_EXPORT QIcon bindIconStyleColor(const QIcon& icon, const QObject* object);
CORVANE_EXPORT QIcon bindIconStyleColorByIconName(const QIcon& icon, const QString& iconName);
// Puts icons, or the area of an object, into a colour group. An object's group is named after its class
// unless a name is given.
CORVANE_EXPORT bool regIconColorGroup(const QStringList& iconNames, const QString& groupName);
CORVANE_EXPORT bool regIconColorGroup(const QObject* object, const QString& groupName);

// "name;name-hover;name-down"
CORVANE_EXPORT QString completeIconName(const QString& name);

// Folders of PNG (type 1) or SVG files (type 2) that are searched before the skin's own.
CORVANE_EXPORT bool addIconSearchDir(int type, const QString& folder);
CORVANE_EXPORT const QVector<QPair<QString, QString>>& getIconSearchDir();
CORVANE_EXPORT const QHash<QString, QStringList>& getIconSubPackageDirs();
// The next request for the name looks for its files anew.
CORVANE_EXPORT void removeIcon(const QString& name);

} // namespace KDrawHelper
