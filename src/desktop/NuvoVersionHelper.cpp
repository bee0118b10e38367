#include "desktop/NuvoVersionHelper.h"

#include "core/KRspSamplerHelper.h"
#include "core/Launching.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "ui/windows/UpdateFullPacketMsgBox.h"

#include <QUuid>

namespace corvane {

namespace {

// The locks that the installer and the two updaters hold while they are running.
constexpr const char* InstallerMutexes[] = {"veksetup_C42D7A0A-2868-45FF-92EE-9B7AE7124588",
                                            "vekpatch_C42D7A0A-2868-45FF-92EE-9B7AE7124588",
                                            "vek_diff_patch_C42D7A0A-2868-45FF-92EE-9B7AE7124588"};

bool isInstalling()
{
    return !std::all_of(std::begin(InstallerMutexes), std::end(InstallerMutexes), namedMutexAbsent);
}

// Returns whether a newer version than the running one has been installed.
bool isInstalled()
{
    const QVariant version = krt::KCommonSettings().value("Version");
    return !isInstalling() && !version.isNull() && version.toString() != krt::info::version();
}

int show(QWidget* parent, WId owner, bool startsUpdater)
{
    UpdateFullPacketMsgBox notice(parent);
    if (!parent && owner)
        notice.setOwnerWindow(owner);
    const bool isThere = isInstalled();
    const QString updater = isThere ? QString() : krt::dirs::updaterExePath();
    if (isThere || !updater.isEmpty() || isInstalling())
        notice.setInstalledState(isThere);
    else
        notice.setMissing();
    const int result = notice.exec();
    if (startsUpdater && !updater.isEmpty())
        startProcess(updater, QString("/from=manual /guid:%1").arg(QUuid::createUuid().toString()));
    return result;
}

} // namespace

int NuvoVersionHelper::showNeedUpateFullPackMsgBox(WId owner, bool startsUpdater)
{
    return show(nullptr, owner, startsUpdater);
}

int NuvoVersionHelper::showNeedUpateFullPackMsgBox(QWidget* parent, bool startsUpdater)
{
    return show(parent, 0, startsUpdater);
}

} // namespace corvane
