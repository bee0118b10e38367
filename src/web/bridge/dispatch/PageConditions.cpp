#include "web/bridge/dispatch/PageConditions.h"

#include "platform/AddressForLog.h"
#include "platform/krt/i18n.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/domains/OwnHosts.h"
#include "web/bridge/dispatch/PageCallChecks.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageQuestion.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>
#include <QPushButton>
#include <QWidget>

#include <private/qapplication_p.h>

#include <algorithm>
#include <chrono>

namespace corvane {

namespace {

constexpr PageCondition None = PageCondition::None;
constexpr PageCondition Click = PageCondition::Click;
constexpr PageCondition Asked = PageCondition::Asked;
constexpr PageCondition Seldom = PageCondition::Seldom;

constexpr char Link[] = "link";
constexpr char OtherLink[] = "otherLink";
constexpr char Folder[] = "folder";

// The rules, sorted by namespace. A call is allowed if one of its rules applies and the rule's condition is
// met.
constexpr PageRule Rules[] = {
    // Functions without a namespace.
    {"checkFeatureSupport"},
    {"getOemString"},
    {"getOemSupported"},
    {"getOnlineFileIconData"},
    {"getProductInformation"},
    {"isOnlineFileConfigType"},
    {"onMouseEvent"},

    // A link that starts one of the suite's programs. The engine follows such links only after a click. The
    // suite's own pages need a rule only if they contain frames of other sites.
    {Link, None, opensDocument},
    {Link, Asked, comesFromOwnPage,
     QT_TRANSLATE_NOOP("PageConditions", "%1 contains parts of other sites and wants to start another "
                                         "program. Do you allow this?")},

    // A link that starts a program that isn't of the suite, such as "tel:123". The engine follows such links
    // only after a click, too.
    {OtherLink, None, opensMail},
    {OtherLink, Asked, opensNoMail,
     QT_TRANSLATE_NOOP("PageConditions",
                       "%1 wants to open a link of the type \"%2\" in another program. Do you allow this?")},

    // A folder that the user has chosen in the page's file dialog, where a single key chooses the current
    // one.
    {Folder, Asked, nullptr,
     QT_TRANSLATE_NOOP("PageConditions",
                       "%1 wants to read all files in the folder \"%2\". Do you allow this?")},

    // Web dialogs.
    {"boardcastCustomMessage"},
    {"checkNetwork"},
    {"checkNetworkUrl"},
    {"checkUserLogin"},
    {"closeWindow"},
    {"dragWidget"},
    {"getAppInfo"},
    {"getAppearanceMode"},
    {"getC64CodecEncodeData"},
    {"getDevVersion"},
    {"getMergeConfigRequestInfo"},
    {"getUserLoginInfo"},
    {"getWebViewProperty"},
    {"hasLocalStorage"},
    {"hideCloseBtn", None, leavesProgramUsable},
    {"httpDelete"},
    {"httpGet"},
    {"httpPost"},
    {"isNewDocToCloudEnable"},
    {"isPersonalVersion"},
    {"localStorageGet"},
    {"localStorageRemove"},
    {"localStorageSet"},
    {"moveToCenter"},
    {"navigateOnNewCefWidget", Click, opensWebPages},
    {"navigateOnNewWidget", Click, opensWebPages},
    {"navigateOnNewWindow", Click, opensWebPageOrMail},
    {"notifyInfo"},
    {"notifyLoadFinish"},
    {"notifyPageLoadTime"},
    {"notifyWebScriptReady"},
    {"onKDcInfoSend"},
    {"querySupportInterface"},
    {"reload"},
    {"returnNewWidgetResult"},
    {"setCloseBtnVisible", None, leavesProgramUsable},
    {"setDragArea"},
    {"setWebViewProperty"},
    {"setWindowSize"},
    {"showCloseBtn"},
    {"updatevipinfo"},
    {"zarnOpenVipAutoLoginUrl", Click, opensWebPages},

    // The JavaScript core.
    {"Application.ShowDialog", Click},
    {"Application.ShowDialogEx", Click},
    {"Application.ShowToFront", Seldom},

    {"common.account.checkLoginState"},
    {"common.account.getLoginConfig"},
    {"common.account.getUserInfo"},
    {"common.account.notifyUpdateVipInfos"},
    {"common.account.updateUserInfo"},

    {"common.copilotCertification.isAcceptedProtocol"},
    {"common.copilotCertification.isUserCertification"},
    {"common.copilotCertification.showProtocolWidget", Click},

    {"common.copilotentry.checkAIAccess"},
    {"common.copilotentry.getAIBrandCfgMap"},
    {"common.copilotentry.getBetaTestStatus"},
    {"common.copilotentry.getEntryVisible"},
    {"common.copilotentry.getPrivilegeAdCode"},
    {"common.copilotentry.handleUserAitrigger"},

    {"common.crypto.getC64CodecEncodeData"},

    {"common.event.addEventListener"},
    {"common.event.broadcastEvent"},
    {"common.event.removeEventListener"},
    {"common.event.removeEventListenerByCallbackName"},

    {"common.network.getDomainFromUrl", None, hasFewNames},
    {"common.network.getDomainIntranet"},
    {"common.network.getDomainUrl", None, hasFewNames},
    {"common.network.httpRequest"},

    {"common.opensdk.authorize", Asked, redirectsToItself,
     QT_TRANSLATE_NOOP("PageConditions", "%1 wants to use your account and your files in the cloud. Do you "
                                         "allow this?")},
    {"common.opensdk.call", Click, signsIn},
    {"common.opensdk.call", Asked, signsOut,
     QT_TRANSLATE_NOOP("PageConditions", "%1 wants to sign you out of all programs. Do you allow this?")},
    {"common.opensdk.call", Click, purchases},

    {"common.orrin.clickCollect"},
    {"common.orrin.get"},
    {"common.orrin.getOrRinConfigAsync"},
    {"common.orrin.showCollect"},

    {"common.plugin.getAppIcon"},
    {"common.plugin.getAppInfo"},
    {"common.plugin.getExistsPluginsList"},
    {"common.plugin.getPluginInfo"},

    {"common.profile.getBrowserTraceId"},
    {"common.profile.getBrowserTraceInfo"},
    {"common.profile.getProfileInfo"},
    {"common.profile.setBrowserTraceId"},

    {"common.report.dataWarehouseSend"},
    {"common.report.dataWarehouseSendByAppToken"},

    {"common.skin.getCurrentSkinName"},
    {"common.skin.getFileTypeIconInfo", None, hasFewNames},
    {"common.skin.getSkinColorConfig"},
    {"common.skin.getSkinConfig"},
    {"common.skin.getSkinGradientConfig"},
    {"common.skin.getSkinHintConfig"},
    {"common.skin.getSkinIconPathInfo", None, hasFewNames},
    {"common.skin.isDarkSkin"},

    {"common.util.cancelDownload"},
    {"common.util.checkAppIsValid"},
    {"common.util.collectOrrinClicked"},
    {"common.util.collectOrrinShow"},
    {"common.util.createDesktopShortCut", Asked, makesOwnLauncher,
     QT_TRANSLATE_NOOP("PageConditions", "%1 wants to put shortcuts to its pages on your desktop. Do you "
                                         "allow this?")},
    {"common.util.createDocumentFromType", Click, opensWebPages},
    {"common.util.createWebWidget", Click, opensWebPages},
    {"common.util.deleteDesktopShortCut", None, namesOwnLauncher},
    {"common.util.download"}, // only to paths that the user has chosen
    {"common.util.getBrowserInfo"},
    {"common.util.getEntryControlStatus"},
    {"common.util.getEntryControlStatusList", None, hasFewNames},
    {"common.util.getFontFamilies"},
    {"common.util.getOrRinConfig"},
    {"common.util.getPrivilegeIcon"},
    {"common.util.getPrivilegeSwitch"},
    {"common.util.getPrivilegeText"},
    {"common.util.getRoamingMode"},
    {"common.util.getSaveFileName"},
    {"common.util.getUiLanguages"},
    {"common.util.getUtilApiVersion"},
    {"common.util.getVEKDriveDisplayName"},
    {"common.util.handleSysNotificationPrefs"},
    {"common.util.heartbeat"},
    {"common.util.hideWebLoadingWidget"},
    {"common.util.innerOpenUrl", Click, opensWebPages},
    {"common.util.innerOpenZarnUrl"},
    {"common.util.isFileDownloadWithCommonUtil"},
    {"common.util.isFileExist", None, usesChosenPath},
    {"common.util.isReliableProtocol"},
    {"common.util.isSupported"},
    {"common.util.isWin10VekDriveModeOn"},
    {"common.util.openFeedBack", Click, opensWebPages},
    {"common.util.openLocalPath", Seldom, opensChosenDocument},
    {"common.util.openLumioPage", Click, opensWebPages},
    {"common.util.openUrl", Click, opensWebPageOrMail},
    {"common.util.openZarnUrl", Click, opensWebPages},
    {"common.util.pickColor"},
    {"common.util.querySupportInterface"},
    {"common.util.regHeartbeatMonitor", None, isOutsideMainWindow}, // can close the window
    {"common.util.regRoamingModeMonitor"},
    {"common.util.reportTaskCenterInfo"},
    {"common.util.resolveDesktopShortCut", None, namesOwnLauncher},
    {"common.util.runApp", Click, hasNoArguments},
    {"common.util.selectFile"},
    {"common.util.selectPath"},
    {"common.util.setEnableJsAlert"},
    {"common.util.support"},
    {"common.util.uploadByBusiness", None, readsChosenFile},
    {"common.util.uploadToStovra", None, readsChosenFile},
    {"common.util.uploadToTumbo", None, readsChosenFile},
    {"common.util.writeLog"},

    {"common.vekcloud.checkCloudFeatureSupport"},
    {"common.vekcloud.checkFeatureSupport", None, hasFewNames},
    {"common.vekcloud.closeShareWindow"},
    {"common.vekcloud.collaborationNotify"},
    {"common.vekcloud.isSupportSendFileToMyDevice"},
    {"common.vekcloud.openCloudFile", Click},

    {"common.vekoffice.screenShot", Click, hasNoPath},

    {"common.webnotify.notify"},

    {"common.webview.addDragArea"},
    {"common.webview.clearDragArea"},
    {"common.webview.close", None, isOutsideMainWindow},
    {"common.webview.close", Click},
    {"common.webview.getWindowClassName"},
    {"common.webview.hide", None, isOutsideMainWindow},
    {"common.webview.maximize", None, isOutsideMainWindow},
    {"common.webview.maximize", Click},
    {"common.webview.minimize", Seldom, isOutsideMainWindow}, // also minimizes the main window
    {"common.webview.minimize", Click},
    {"common.webview.refresh"},
    {"common.webview.resize", None, isOutsideMainWindow},
    {"common.webview.resize", Click},
    {"common.webview.setClipboardData", Click, copiesTextOrPictures},
    {"common.webview.setFullScreen", None, leavesFullScreen},
    {"common.webview.setFullScreen", Click},
    {"common.webview.show"},
};

// A function that every handler has.
constexpr char EveryHandlersFunction[] = "disableGlobalInfoCollect";

// The failure results of functions that don't use "callstatus" and "errormsg".
struct Refusal
{
    const char* functions; // the beginning of the functions' names
    const char* answer;
};

constexpr Refusal Refusals[] = {
    {"common.crypto.", R"({"error": "lackSecurityPrivilege"})"},
    {"common.globalevent.", R"({"error": "lackSecurityPrivilege"})"},
    {"common.util.changeRoamingMode", R"({"errorMsg": "permission denied.", "result": false})"},
    {"common.util.createDesktopShortCut", R"({"errMsg": "permission denied.", "success": false})"},
    {"common.util.deleteDesktopShortCut", R"({"errMsg": "permission denied.", "success": false})"},
    {"common.util.isFileExist", R"({"bexist": 0})"},
    {"common.util.resolveDesktopShortCut", R"({"errMsg": "permission denied.", "success": false})"},
    {"common.util.runApp", R"({"errormsg": "permission denied.", "result": false})"},
    {"common.util.startDiagnosisTool", R"({"realOption": 0, "result": false})"},
    {"common.vekcloud.sendFileToMyDevice", R"({"result": false})"},
};

// Events whose data only the suite's own pages may request, because it is about accounts and purchases.
constexpr const char* PrivateEvents[] = {
    "event.account.privilegedetailchanged",
    "event.account.switchaccountlistupdate",
    "event.account.vipinfochanged",
    "event.account.vipinfofinished",
    "event.payment.upatevip",
};

// The number of calls that a page can make after a click. It is enough for any purpose, but too small for a
// nuisance.
constexpr int CallsForAClick = 10;
constexpr qint64 ClickTime = 1000; // milliseconds

// The engine's view stores the time of the user's last input and the page that got it, and resets the number
// of calls.
constexpr char UserTime[] = "userTime";
constexpr char UserPage[] = "userPage";
constexpr char CallsSinceUser[] = "callsSinceUser";

QList<QWidget*> partsOf(QWidget* view)
{
    return QList<QWidget*>{view} + view->findChildren<QWidget*>();
}

// Returns the number of calls since the user's last input, without this one.
int countCall(QWidget& part)
{
    const int calls = part.property(CallsSinceUser).toInt();
    part.setProperty(CallsSinceUser, calls + 1);
    return calls;
}

bool isClicked(const PageCall& call)
{
    // While a dialog blocks the window, the user can't click in the page. A new window could cover what the
    // dialog asks.
    if (!call.view || QApplicationPrivate::isBlockedByModal(call.view))
        return false;
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    const qint64 start = std::chrono::duration_cast<std::chrono::milliseconds>(now).count() - ClickTime;
    for (QWidget* const part : partsOf(call.view)) {
        const QVariant time = part->property(UserTime);
        // A click on a link to another site gives that site no rights.
        if (time.isValid() && time.toLongLong() >= start &&
            siteOf(part->property(UserPage).toUrl()) == siteOf(call.page))
            return countCall(*part) < CallsForAClick;
    }
    return false;
}

// Returns whether the page has made fewer calls than most since the user's last input. A page that loads
// itself again, or goes on to another site, doesn't begin a new count.
bool isSeldom(QWidget* view, int most)
{
    if (!view)
        return false;
    const QList<QWidget*> parts = partsOf(view);
    const auto used = std::find_if(parts.begin(), parts.end(),
                                   [](const QWidget* part) { return part->property(UserTime).isValid(); });
    return countCall(used == parts.end() ? *view : **used) < most;
}

// Returns whether the user agrees to the question. Asks only once for each site, user and question while the
// program runs. If the question is closed together with its page, the answer isn't stored.
bool isAgreed(const PageCall& call, const char* question)
{
    static QMap<QStringList, bool> answers;
    static QPointer<PageQuestion> open;
    kacctoutsdk::IAccount* const account = currentAccount();
    const QStringList key{siteOf(call.page), account ? account->userId() : QString(), question, call.subject};
    if (answers.contains(key))
        return answers.value(key);
    if (open) {
        if (call.onBusyUser)
            call.onBusyUser(*open);
        return false;
    }
    // A server can have any number of sites, and a page can go on to the next one after each answer.
    if (call.view && !mayAskUser(call.view))
        return false;
    const QString pattern = krt::kCachedTr("PageConditions", question);
    const QString site = siteForUser(call.page);
    const QString text = pattern.contains("%2") ? pattern.arg(site, call.subject) : pattern.arg(site);
    QWidget* const window = call.view ? call.view->window() : nullptr;
    const QPointer<PageQuestion> box =
        new PageQuestion(window ? window->windowTitle() : QString(), text, window);
    const QAbstractButton* const yes = box->addButton(QMessageBox::Yes);
    box->setDefaultButton(box->addButton(QMessageBox::No));
    open = box;
    box->exec();
    if (!box)
        return false;
    const bool isWilling = box->clickedButton() == yes;
    delete box;
    answers[key] = isWilling;
    return isWilling;
}

bool isMet(const PageRule& rule, const PageCall& call)
{
    if (rule.isFor && !rule.isFor(call))
        return false;
    switch (rule.condition) {
    case PageCondition::None:
        return true;
    case PageCondition::Click:
        return isClicked(call);
    case PageCondition::Asked:
        return isAgreed(call, rule.question);
    case PageCondition::Seldom:
        return isSeldom(call.view, limits::MostOpenings);
    }
    return false;
}

} // namespace

std::vector<PageRule> pageRules()
{
    return {std::begin(Rules), std::end(Rules)};
}

bool mayStrangerCall(const PageCall& call, const std::vector<PageRule>& objectsRules)
{
    const QString lastPart = call.function.section('.', -1);
    if (lastPart == EveryHandlersFunction)
        return true;
    for (const PageRule& rule : Rules) {
        if (call.function == rule.function && isMet(rule, call))
            return true;
    }
    // A copy, because a question can outlive the object.
    std::vector<PageRule> hostsRules = PageNamespace::rulesFor(call.function);
    hostsRules.insert(hostsRules.end(), objectsRules.begin(), objectsRules.end());
    for (const PageRule& rule : hostsRules) {
        if (lastPart == rule.function && isMet(rule, call))
            return true;
    }
    KxLoggerLite::writeWarning(
        "kwebview",
        QStringLiteral("refused %1 to the page %2").arg(call.function, platform::addressForLog(call.page)));
    return false;
}

bool mayStartPrograms(const QUrl& page)
{
    return isTrustedPage(page) || isOwnHost(page);
}

bool mayFollowLink(const QUrl& page, const QUrl& link)
{
    return !krt::ksafe::suiteSchemes().contains(link.scheme()) || mayStartPrograms(page) ||
           mayStrangerCall({Link, {{"url", link}}, page});
}

bool mayPageOrFrameFollowLink(const QUrl& page, const QUrl& link, QWidget* view)
{
    // The user couldn't reach the buttons of a question with a page-long scheme. Real ones can contain the
    // name and the ID of a program.
    constexpr int LongestScheme = 100;
    if (link.scheme().size() > LongestScheme)
        return false;
    const QVariantMap parameters{{"url", link}};
    // The next link to a program of the suite can belong to another frame.
    return krt::ksafe::suiteSchemes().contains(link.scheme())
               ? mayStrangerCall({Link, parameters, page, view, nullptr, link.toString()})
               : mayStrangerCall({OtherLink, parameters, page, view, nullptr, link.scheme()});
}

bool mayAskUser(QWidget* view)
{
    return isSeldom(view, CallsForAClick);
}

bool mayReadFolder(const QUrl& page, const QString& folder, QWidget* view)
{
    return mayStrangerCall({Folder, {}, page, view, nullptr, folder});
}

qint64 lastInputIn(QWidget* view)
{
    qint64 last = 0;
    for (const QWidget* const part : view ? partsOf(view) : QList<QWidget*>())
        last = qMax(last, part->property(UserTime).toLongLong());
    return last;
}

QString eventForStranger(const QString& event, const QString& data)
{
    const bool isPrivate =
        std::find(std::begin(PrivateEvents), std::end(PrivateEvents), event) != std::end(PrivateEvents);
    return isPrivate ? QStringLiteral(R"({"callstatus":"ok"})") : data;
}

QVariantMap refusalOf(const QString& function)
{
    for (const auto& [functions, answer] : Refusals) {
        if (function.startsWith(functions))
            return QJsonDocument::fromJson(answer).object().toVariantMap();
    }
    return {{"callstatus", "error"}, {"errormsg", "permission denied."}};
}

} // namespace corvane
