/*
 * Decides from the dialog's title and the product's switches whether saving can include the cloud,
 * and handles clicks on the tick box. A click is stored for the signed-in user, while a click
 * without a sign-in only starts the login.
 */
#include "core/FileKinds.h"
#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

// The tick box "Cloud Sync": a document that is saved on this machine goes to the cloud, too.

bool KFileDialogEx::isSaveTitle() const
{
    // "另存为图片" contains "另存为" but isn't a title for saving documents, so titles that start with it
    // are excluded unless they also contain "保存".
    const QString& title = m_request.title;
    return title.contains("保存") || (title.contains("另存为") && !title.startsWith("另存为图片"));
}

QString KFileDialogEx::titleText() const
{
    return isOpenTitle() ? tr("Open File") : isSaveTitle() ? tr("Save File") : m_request.title;
}

bool KFileDialogEx::hasCloudSync() const
{
    return isSaveTitle() && krt::kcmc::enable("CloudDocOnline") && !krt::kcmc::support("IntranetVersion");
}

bool KFileDialogEx::isCloudSyncOffered() const
{
    return hasCloudSync() && m_face && !isLayoutAdjusted() && !isCompanyAccountInMultiAccount() &&
           isRoamingNotAutomatic() && !corvane::checkIsCloudFile(currentFolderPath());
}

bool KFileDialogEx::onCloudSyncClicked(bool isChecked)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return isChecked;
    if (!cloud->isLogined()) {
        // Remembers the wish, because the click is answered with false and nothing is stored until
        // a user is known.
        m_isCloudSyncWanted = true;
        cloud->login(KCloudSvrProxy::DefaultAd, {}, {});
        return false;
    }
    saveCloudSyncFlag(isChecked);
    fileDialogSendEvent("mav_savefiledialog_sync", {{"click", isChecked ? "check" : "uncheck"}});
    return isChecked;
}

void KFileDialogEx::saveCloudSyncFlag(bool isChecked)
{
    // The flag is kept per user as 0 or 1. Without a user ID there is no key to store it under.
    const QString userId = currentCloudUserId();
    if (!userId.isEmpty())
        krt::KVEKCloudSettings().setValue("usercenter/" + userId + "/CloudSyncUserFlag", int(isChecked));
}
