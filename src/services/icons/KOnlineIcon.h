#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QString>

class QWidget;

// Icons that don't ship with the suite: files of the content-delivery network, fetched when they are first
// wanted and kept. An icon is empty until its file is there; then the widget is painted again. It follows the
// skin, by its colours or with a drawing of its own for dark ones ("name_darkback"). GUI thread only.
namespace KOnlineIcon {

// A name on the network, ".svg" unless it says otherwise, or a whole address. Up to four between ";" are the
// normal, hovered, pressed and disabled icon.
CORVANE_EXPORT QIcon getIcon(const QString& name, QWidget* widget);
// With the name of a skin, the icon doesn't follow any other. The colour key is the theme class of its
// colours.
CORVANE_EXPORT QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                      QWidget* widget);

} // namespace KOnlineIcon
