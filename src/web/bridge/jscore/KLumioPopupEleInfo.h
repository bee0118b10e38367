#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

// What a popup of the template store shows, as the object that it belongs to says in its dynamic properties.
class CORVANE_EXPORT KLumioPopupEleInfo
{
public:
    KLumioPopupEleInfo() = default;
    explicit KLumioPopupEleInfo(QObject* source);

    QString targetModule;
    QString subModuleName;
    QString skeletonAlias;
    QString waitingType;
    QString id;
    QString text;
    int width = 0;
    int height = 0;
    int localMenuHeight = 0;
    QPointer<QObject> source;
};
