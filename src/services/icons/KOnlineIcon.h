#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QString>

class QWidget;

// Icons that don't ship with the suite. Their files are downloaded from the content delivery network when
// they are first needed, and cached. An icon is empty until its file is available; then the widget is
// repainted. The icon follows the skin, either by its colours or with a separate image for dark skins
// ("name_darkback"). GUI thread only.
namespace KOnlineIcon {

// Returns an icon. `name` is a file name on the network, by default with the suffix ".svg", or a complete
// address. Up to four names, separated by ";", are the normal, hovered, pressed and disabled icon.
CORVANE_EXPORT QIcon getIcon(const QString& name, QWidget* widget);
// Returns an icon. If skinName isn't empty, the icon always matches that skin. colorKey is the theme class of
// the icon's colours.
CORVANE_EXPORT QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                      QWidget* widget);

} // namespace KOnlineIcon
