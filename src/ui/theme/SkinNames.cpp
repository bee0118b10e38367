/*
 * Names two skins and builds the paths of downloaded ones, in a folder whose name depends on a
 * setting.
 */
#include "ui/theme/SkinNames.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

namespace corvane {

QString lightSkinName()
{
    return QStringLiteral("2018white");
}

QString darkSkinName()
{
    return QStringLiteral("2018white_dark");
}

QString skinCentreFolderName(const QString& purpose, bool before)
{
    // Read once, so a changed setting counts only after a restart.
    static const int layout =
        krt::KCommonSettings().value("isUsingSkinConfigV3Enabled", 1).toInt() != 0 ? 3 : 2;
    // With layout 3, "skinitems" becomes "skinitemsv3", or "skinitemsv2" if before is set. With
    // layout 2, before gives the plain "skinitems".
    const int version = before ? layout - 1 : layout;
    return version == 1 ? purpose : QString("%1v%2").arg(purpose).arg(version);
}

QString downloadedSkinsFolder()
{
    return krt::dirs::diviveData(false) + '/' + skinCentreFolderName("skinitems");
}

QString downloadedSkinFolder(const QString& skinName)
{
    const QString folder = downloadedSkinsFolder();
    // Checks the name first, so a bad one creates no folder.
    return platform::isPlainFileName(skinName) && platform::makeUserFolder(folder) ? folder + '/' + skinName
                                                                                   : QString();
}

} // namespace corvane
