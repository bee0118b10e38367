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
    // With the name of a skin, the icon stays as that skin has it. The colour key is the theme class of its
    // colours.
    virtual QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                   QWidget* widget) = 0;
};
