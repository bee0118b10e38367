#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

// The contents of a popup of the template store, read from the dynamic properties of the object that the
// popup belongs to.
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
