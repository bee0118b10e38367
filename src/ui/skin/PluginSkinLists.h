#pragma once

#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/KSkinTagInfo.h"

#include <QList>

// The files that say which skins there are to download. ok is false when there is no list, or none that can
// be trusted.

// In the skin configuration folder.
QList<KCompendSkinInfo> BuildPluginSkinInfoData(bool& ok);
// In the plug-in of the first skin centre, which has tags too.
QList<KCompendSkinInfo> BuildPluginSkinInfoData_QE(bool& ok);
QList<KSkinTagInfo> BuildPluginSkinTagInfoData();

// Empty when the user has no copy of the plug-in.
QString GetCurUserPluginDir(const QString& name);
