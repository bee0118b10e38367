#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QString>

class QWidget;

// Provides online icons, which are empty until their files have been downloaded. Then widget, unless it is
// null, is repainted.
class CORVANE_EXPORT IOnlineIconLoader
{
public:
    virtual ~IOnlineIconLoader() = default;
    virtual QIcon getIcon(const QString& name, QWidget* widget) = 0;
    // Returns an icon that doesn't change with the skin if skinName isn't empty. "2018white" selects the
    // image and colours for light backgrounds. colorKey is the theme class of the colours; it can be empty.
    virtual QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                   QWidget* widget) = 0;
};
