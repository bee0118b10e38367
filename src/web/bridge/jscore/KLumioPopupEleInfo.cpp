/*
 * Copies the source's properties once, at construction, so later changes to them don't show here.
 */
#include "web/bridge/jscore/KLumioPopupEleInfo.h"

#include <QVariant>

KLumioPopupEleInfo::KLumioPopupEleInfo(QObject* source)
    : source(source)
{
    if (!source)
        return;
    // property() returns an invalid QVariant for a property that isn't set, which becomes an empty
    // string or 0.
    targetModule = source->property("targetModule").toString();
    subModuleName = source->property("subModuleName").toString();
    skeletonAlias = source->property("skeletonAlias").toString();
    waitingType = source->property("waitingType").toString();
    id = source->property("id").toString();
    text = source->property("text").toString();
    width = source->property("width").toInt();
    height = source->property("height").toInt();
    localMenuHeight = source->property("localMenuHeight").toInt();
}
