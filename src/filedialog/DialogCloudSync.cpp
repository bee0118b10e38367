/*
 * Offers the check box for cloud upload in save dialogs, finds its first state, and records clicks
 * and usage. A choice stored for the signed-in user decides the first state; without one, a
 * countdown that isn't tied to a user ticks the box a limited number of times. A click stores the
 * choice under the user's id, so from then on it takes the countdown's place.
 */
#include "filedialog/DialogCloud.h"

#include "core/CloudUser.h"
#include "core/FileKinds.h"
#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

// The check box "Cloud Sync".

namespace {

// Returns whether documents are uploaded only on request. Returns false without a cloud service.
bool isRoamingNotAutomatic()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && (!cloud->isLogined() || corvane::cloudLogin().roamingMode != "auto");
}

// Each call that returns true uses up one time: with State set and nothing counted yet, ten calls
// return true and later ones false. If State is 0 or absent, nothing is used up.
bool consumeCountdown()
{
    krt::KCommonSettings settings;
    settings.beginGroup("FileDialog/CloudSyncCheckState");
    const int remaining = settings.value("RemainingTimes", 10).toInt();
    if (settings.value("State").toInt() == 0 || remaining <= 0)
        return false;
    settings.setValue("RemainingTimes", remaining - 1);
    return true;
}

} // namespace

bool DialogCloud::hasSync() const
{
    return m_dialog.isSaveTitle() && krt::kcmc::enable("CloudDocOnline") &&
           !krt::kcmc::support("IntranetVersion");
}

bool DialogCloud::isSyncOffered() const
{
    return hasSync() && face() && !KFileDialogEx::isLayoutAdjusted() && !isCompanyAccount() &&
           isRoamingNotAutomatic() && !corvane::checkIsCloudFile(m_dialog.currentFolderPath());
}

bool DialogCloud::isSyncInitiallyOn()
{
    const QString userId = isSignedIn() ? corvane::cloudUserId() : QString();
    if (userId.isEmpty())
        return false;
    const QVariant wish = krt::KVEKCloudSettings().value("usercenter/" + userId + "/CloudSyncUserFlag");
    return wish.isValid() ? wish.toBool() : consumeCountdown();
}

void DialogCloud::reportSyncShown(bool isChecked)
{
    if (std::exchange(m_isSyncReported, true))
        return;
    corvane::UsageValues values{{"show", ""}};
    if (isChecked) {
        const QString wish = "usercenter/" + corvane::cloudUserId() + "/CloudSyncUserFlag";
        // The countdown stores no choice, so a box that it ticked finds no flag here, which reads
        // as false and gives "auto".
        values["type"] = krt::KVEKCloudSettings().value(wish).toBool() ? "user" : "auto";
    }
    fileDialogSendEvent("mav_savefiledialog_sync", values);
}

bool DialogCloud::onSyncClicked(bool isChecked)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return isChecked;
    if (!cloud->isLogined()) {
        // The choice is stored per user, so before a login it is just noted as a wish, neither
        // stored nor reported.
        m_isSyncWanted = true;
        cloud->login(KCloudSvrProxy::DefaultAd, {}, {});
        return false;
    }
    saveSyncFlag(isChecked);
    fileDialogSendEvent("mav_savefiledialog_sync", {{"click", isChecked ? "check" : "uncheck"}});
    return isChecked;
}

void DialogCloud::saveSyncFlag(bool isChecked)
{
    const QString userId = corvane::cloudUserId();
    // Unticking stores 0 rather than removing the key, so isSyncInitiallyOn() finds a valid choice
    // and leaves the countdown alone.
    if (!userId.isEmpty())
        krt::KVEKCloudSettings().setValue("usercenter/" + userId + "/CloudSyncUserFlag", int(isChecked));
}
