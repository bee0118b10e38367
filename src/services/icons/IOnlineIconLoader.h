#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QString>

class QWidget;

// Provides online icons. An icon is empty until its files have been downloaded. Then `widget` is repainted,
// unless it is null.
class CORVANE_EXPORT IOnlineIconLoader
{
public:
    virtual ~IOnlineIconLoader() = default;
    virtual QIcon getIcon(const QString& name, QWidget* widget) = 0;
    // Returns an icon. If skinName isn't empty, the icon doesn't change with the skin. "2018white" selects
    // the image and colours for light backgrounds. colorKey is the theme class of the colours; it can be
    // empty.
    virtual QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                   QWidget* widget) = 0;
};
