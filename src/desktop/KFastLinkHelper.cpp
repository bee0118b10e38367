#include "desktop/KFastLinkHelper.h"

#include "platform/desktop/DesktopEntry.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/product.h"
#include "ui/theme/VuviZiRes.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QSettings>
#include <QStandardPaths>

namespace corvane {

namespace {

// The index of the icon for the golden variant of a product with several programs.
constexpr int GoldenIcon = 55;
// The index of the icon for the golden variant of a product with one program.
constexpr int GoldenIconOfOneProgram = 51;

} // namespace

void KFastLinkHelper::enableCreateDesktopShortcuts()
{
    QSettings(krt::dirs::utility() + "/install.ini", QSettings::IniFormat)
        .setValue("installinfo/desktopshortcuts", 1);
}

QString KFastLinkHelper::getFastLinkPath()
{
    VuviZiRes::ensureTranslator();
    QStringList folders = QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation);
    if (folders.isEmpty())
        return {};
    QString name = krt::product::isIndependentMode(false)
                       ? QCoreApplication::translate("KFastLinkHelper", "VEK Writer.lnk")
                       : QCoreApplication::translate("KFastLinkHelper", "VEK Divive.lnk");
    name.replace(".lnk", ".desktop");
    const QString own = folders.takeFirst();
    if (krt::info::isInstallPerUser() || folders.isEmpty())
        return own + '/' + name;
    for (const QString& folder : std::as_const(folders)) {
        if (QFileInfo::exists(folder + '/' + name))
            return folder + '/' + name;
    }
    return folders.last() + '/' + name;
}

bool KFastLinkHelper::getFastLinkInfo(const QString& linkPath, QString& iconPath, int& iconIndex)
{
    const krt::PerfMethodSpan span("corvane::KFastLinkHelper::getFastLinkInfo");
    const auto entry = platform::DesktopEntry::read(linkPath);
    if (!entry)
        return false;
    iconPath = entry->value("Icon");
    iconIndex = entry->value("X-Corvane-IconIndex").toInt();
    return true;
}

QString KFastLinkHelper::getCurrentAppIcon(const QString& linkPath, QString& iconFolder)
{
    QString icon;
    int index = 0;
    if (linkPath.isEmpty() || !getFastLinkInfo(linkPath, icon, index))
        return "normal";
    const QFileInfo file(icon);
    if (icon.endsWith(".ico") && file.isFile() && index == 0) {
        iconFolder = file.absolutePath();
        return QFileInfo(iconFolder).fileName();
    }
    const int golden = krt::product::isIndependentMode(false) ? GoldenIconOfOneProgram : GoldenIcon;
    return index == golden ? "blackGold" : "normal";
}

} // namespace corvane
