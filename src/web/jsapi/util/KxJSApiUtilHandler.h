#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <optional>

class FileUploader;
class KxBusinessUploader;
class KxTumboUploader;
class KxUtilWebWidgetFactoryBase;
struct KDownloadErrorInfo;

namespace platform {
struct HttpAnswer;
}

// "common.util": what pages need of the program and the machine beside their own matters. Functions stand in
// blocks by topic, each with a source file of its own (KxJSApiUtil<Topic>.cpp); what a topic remembers is in
// KxJSApiUtilPrivate.h.
class CORVANE_EXPORT KxJSApiUtilHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiUtilHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiUtilHandler() override;

    // The host's, which keeps it; null for none.
    void setWebWidgetFactory(KxUtilWebWidgetFactoryBase* factory);

    // An address of the suite ("mavzarn:////...") in the program's browser, or a file of this machine.
    void openJsContextPage(const QString& url);

public Q_SLOTS:
    // What there is to call, and which features the product has.
    virtual void getUtilApiVersion(KxWebViewJSContext& context);
    virtual void getBrowserInfo(KxWebViewJSContext& context);
    virtual void support(KxWebViewJSContext& context);
    virtual void isSupported(KxWebViewJSContext& context);
    virtual void querySupportInterface(KxWebViewJSContext& context);
    virtual void getFuncSwitchState(KxWebViewJSContext& context);
    virtual void getEntryControlStatus(KxWebViewJSContext& context);
    virtual void getEntryControlStatusList(KxWebViewJSContext& context);

    // The page's window, what the user does there, and what the machine has.
    virtual void createWebWidget(KxWebViewJSContext& context);
    virtual void hideWebLoadingWidget(KxWebViewJSContext& context);
    virtual void pickColor(KxWebViewJSContext& context);
    virtual void getClipboardText(KxWebViewJSContext& context);
    virtual void getFontFamilies(KxWebViewJSContext& context);
    virtual void getUiLanguages(KxWebViewJSContext& context);
    virtual void getSmbiosInfo(KxWebViewJSContext& context);
    // A page that calls heartbeat no more has its window closed.
    virtual void regHeartbeatMonitor(KxWebViewJSContext& context);
    virtual void heartbeat(KxWebViewJSContext& context);
    virtual void writeLog(KxWebViewJSContext& context);
    virtual void setEnableJsAlert(KxWebViewJSContext& context);
    virtual void reportTaskCenterInfo(KxWebViewJSContext& context);
    // Always false: desktops have no such switch for pages.
    virtual void handleSysNotificationPrefs(KxWebViewJSContext& context);

    // Whether the user's documents go to the cloud.
    virtual void regRoamingModeMonitor(KxWebViewJSContext& context);
    virtual void getRoamingMode(KxWebViewJSContext& context);
    virtual void changeRoamingMode(KxWebViewJSContext& context);
    virtual void showSpaceFullBubble(KxWebViewJSContext& context);

    // Files and folders, and the cloud's drive among them.
    virtual void selectFile(KxWebViewJSContext& context);
    virtual void selectPath(KxWebViewJSContext& context);
    virtual void getSaveFileName(KxWebViewJSContext& context);
    virtual void openLocalPath(KxWebViewJSContext& context);
    virtual void isFileExist(KxWebViewJSContext& context);
    virtual void getVEKDriveDisplayName(KxWebViewJSContext& context);
    virtual void isWin10VekDriveModeOn(KxWebViewJSContext& context);

    // Launchers on the desktop that open the page again.
    virtual void createDesktopShortCut(KxWebViewJSContext& context);
    virtual void resolveDesktopShortCut(KxWebViewJSContext& context);
    virtual void deleteDesktopShortCut(KxWebViewJSContext& context);

    // What memberships include, in texts and icons.
    virtual void getPrivilegeSwitch(KxWebViewJSContext& context);
    virtual void getPrivilegeText(KxWebViewJSContext& context);
    virtual void getPrivilegeIcon(KxWebViewJSContext& context);

    // What places of the interface offer their users, and who has seen and clicked it.
    virtual void getOrRinConfig(KxWebViewJSContext& context);
    virtual void collectOrrinShow(KxWebViewJSContext& context);
    virtual void collectOrrinClicked(KxWebViewJSContext& context);
    virtual void showOperationPanel(KxWebViewJSContext& context);

    // Addresses, pages of the suite, documents.
    virtual void openUrl(KxWebViewJSContext& context);
    virtual void openZarnUrl(KxWebViewJSContext& context);
    virtual void innerOpenUrl(KxWebViewJSContext& context);
    // Has no effect; pages still call it.
    virtual void innerOpenZarnUrl(KxWebViewJSContext& context);
    virtual void isReliableProtocol(KxWebViewJSContext& context);
    virtual void openLumioPage(KxWebViewJSContext& context);
    virtual void openLumioPageByCmd(KxWebViewJSContext& context);
    virtual void openNewdocsEntry(KxWebViewJSContext& context);
    virtual void createDocumentFromType(KxWebViewJSContext& context);
    virtual void openFeedBack(KxWebViewJSContext& context);

    // Programs, apps and the suite's settings.
    virtual void runProcess(KxWebViewJSContext& context);
    virtual void runMavLaunch(KxWebViewJSContext& context);
    virtual void runApp(KxWebViewJSContext& context);
    virtual void runAppEx(KxWebViewJSContext& context);
    virtual void checkAppIsValid(KxWebViewJSContext& context);
    virtual void startDiagnosisTool(KxWebViewJSContext& context);
    virtual void readRegValue(KxWebViewJSContext& context);
    virtual void writeRegValue(KxWebViewJSContext& context);

    // Transfers. Events tell how they go on. Pages of other sites get and send only what the user has chosen
    // in their dialogs.
    virtual void download(KxWebViewJSContext& context);
    virtual void cancelDownload(KxWebViewJSContext& context);
    virtual void isFileDownloadWithCommonUtil(KxWebViewJSContext& context);
    virtual void uploadToTumbo(KxWebViewJSContext& context);
    virtual void uploadToStovra(KxWebViewJSContext& context);
    virtual void uploadByBusiness(KxWebViewJSContext& context);
    virtual void uploadFeedbackData(KxWebViewJSContext& context);

protected:
    // The desktop's folder, which paths of pages count from; they may begin with an environment variable.
    QString defaultPath() const;
    QString handlePath(const QString& path) const;

    // Answers the transfer's id; an empty one without an address.
    QString downloadUrl(const QString& url, const QString& path, bool isDirect, const QString& referer);

private:
    // Whether the makers want to hear of pages that put or start programs on the machine.
    static bool isRiskReport();
    // Tells them, with the page's address.
    void reportRisk(const QString& function, const QString& file, QMap<QString, QString> more = {});

    // An event, for the page's listeners. Pages know these texts with the members in this order.
    void tellPage(const QString& event, const QString& text);
    void tellPage(const QString& event, std::initializer_list<std::pair<const char*, QVariant>> members);
    // Tells of a transfer, unless another site's page than the one that has started it is shown.
    void tellOfTransfer(const QString& id, const QString& event,
                        std::initializer_list<std::pair<const char*, QVariant>> members);
    // Tells of a transfer's failure. Pages of other sites don't learn which status the server has replied.
    void tellOfFailure(const QString& id, const QString& event, const KDownloadErrorInfo& error);
    bool isTransferOf(const QString& id, const QUrl& page) const;

    void onHeartbeatTimeout();
    void onEventNotify(const QString& event);
    std::optional<QString> showFileDialog(const QMap<QString, QString>& wishes);

    struct FeedbackUpload;
    KxTumboUploader* getTumboUploader();
    KxBusinessUploader* getBusinessUploader();
    void followUploads(const FileUploader* uploader);
    QString fileToUpload(KxWebViewJSContext& context, const char* noFile);
    void processGetUrlTask(FeedbackUpload& upload, const QString& path, bool isPicture,
                           const platform::HttpAnswer& answer);

    struct Private;
    const std::unique_ptr<Private> d;
};
