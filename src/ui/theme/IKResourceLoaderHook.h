#pragma once

#include "platform/Export.h"

#include <QHash>

class QColor;
class QIcon;
class QString;

// An observer of the icons that a resource loader is asked for. Its return values are ignored.
class CORVANE_EXPORT IKResourceLoaderHook
{
public:
    virtual ~IKResourceLoaderHook() = default;

    virtual QIcon getIcon(const QString& name) = 0;
    virtual QIcon getIconEx(const QString& name) = 0;
    virtual QIcon getIconBias(const QString& name, const QHash<QString, QColor>& colors) = 0;
};
