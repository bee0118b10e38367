#pragma once

#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/KSkinTagInfo.h"

#include <QList>

// Reads the list of downloadable skins in the skin configuration folder. `ok` is set if there is a list that
// can be trusted.
QList<KCompendSkinInfo> BuildPluginSkinInfoData(bool& ok);
// Reads the list that a plug-in contains for the first version of the skin centre. `ok` is set if there is a
// list.
QList<KCompendSkinInfo> BuildPluginSkinInfoData_QE(bool& ok);
QList<KSkinTagInfo> BuildPluginSkinTagInfoData();

// Returns the folder of the user's copy of a plug-in, or an empty string if there is none.
QString GetCurUserPluginDir(const QString& name);
