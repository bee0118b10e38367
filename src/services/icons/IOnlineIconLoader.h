#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QString>

class QWidget;

// Hands out online icons, which fill themselves when their files arrive. The widget, if there is one, is
// painted again then.
class CORVANE_EXPORT IOnlineIconLoader
{
public:
    virtual ~IOnlineIconLoader() = default;
    virtual QIcon getIcon(const QString& name, QWidget* widget) = 0;
    // Returns an icon that doesn't follow the skin if skinName isn't empty. "2018white" gives the drawing and
    // colours for light grounds. colorKey is the theme class of the colours; it may be empty.
    virtual QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                   QWidget* widget) = 0;
};
